#include "ai/AI_Football.h"

#include "app/Constants.h"
#include "combat/ObjectCache.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Blends.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "modes/FootballGate.h"
#include "modes/FootBallItem.h"
#include "modes/FootBallMissionController.h"
#include "vehicle/CarScript.h"

// The AI constants count frames at 60 FPS. This makes bots independent of the real frame rate.
static float FramesPassed()
{
    return Clock::FrameTime() * 60;
}

void AI_Football::InitFootbalBasics()
{
    match = FootBallMissionController::Instance();
    myTeamIndex = botPlayerIndex ? botPlayerIndex->teamIndex : -1;
    const auto* const team = match ? match->TeamByIndex(myTeamIndex) : nullptr;
    if (!team || !team->gate || !match->AnotherTeam(myTeamIndex).gate)
        return;
    myGatePos = team->gate->Owner().Position();
    theyGatePos = match->AnotherTeam(myTeamIndex).gate->Owner().Position();
    zoneSizeSQRT = LengthSquared((myGatePos - theyGatePos) * 0.5f);
    ball = FootBallItem::instance;
    _isInited = true;
}

void AI_Football::OnFrame()
{
    if (!missionController)
        missionController = GameMissionController::Instance();
    else if (!missionController->IsPlay())
        return;
    if (!_isInited || !ball) // each level has its own ball
        InitFootbalBasics();
    CarScript* const mine = ball ? car() : nullptr;
    if (!mine || mine->isDestroyed)
        return;
    mine->AImaxSpeedLimit = botFavoriteSpeedMin * (match->Me()->teamIndex == myTeamIndex ? match->matesPace : 1);
    dumping -= Clock::FrameTime();
    if (Stuck())
        return;
    if (dumping < 0)
        _isBehindPointValid = false;
    LookAround();
    if (HasOtherPlans() && ball->owner == botPlayerIndex) // otherwise the bot might turn away in front of an empty goal
        GiveUp();
    switch (currentState)
    {
    case aiMode::Sleep:
        Sleep();
        break;
    case aiMode::Front:
        Front();
        break;
    case aiMode::Mid:
        Mid();
        break;
    case aiMode::Back:
        Back();
        break;
    case aiMode::Hunt:
        Hunt();
        break;
    case aiMode::PowerUp:
        Powerup();
        break;
    }
    CheckAbilitysUse();
}

// ----------------------------------------------------------------------------------------------------------- decisions
void AI_Football::CheckSituation()
{
    constexpr float Defence = 5; // seconds after each kick-off
    if (!match || !ball)
        return;
    const Constants& constants = Constants::instance();
    FootBallMissionController::FootballTeam& team = *match->TeamByIndex(myTeamIndex);
    const aiMode old = currentState;
    const Vector3 place = car()->Owner().Position();
    if (!match->IsPlay())
        currentState = aiMode::Sleep;
    else if (match->roundTime < Defence)
        currentState = aiMode::Back;
    else if (!HasOtherPlans() && IsCanBeDump())
    {
        currentState = Dice::Float() > constants.kFootballAI_HuntOrPowerUp ? aiMode::PowerUp : aiMode::Hunt;
        team.lastStupidTime = match->maxGameTime - match->gameTime.Value();
    }
    else if (!HasOtherPlans())
        currentState = LengthSquared(place - theyGatePos) < zoneSizeSQRT ? aiMode::Front
                       : LengthSquared(place - myGatePos) < zoneSizeSQRT ? aiMode::Back
                                                                         : aiMode::Mid;
    _isPowerUpPointValid = _isPowerUpPointValid && currentState == aiMode::PowerUp;
    if (Dice::Float() > constants.kFootballAI_ContinueAction)
        currentState = aiMode::Sleep; // until the next check
    if (currentState == old)
        return;
    if (HasOtherPlans())
        team.stupidBot = team.lastStupidBot = this;
    else if (team.stupidBot == this)
        team.stupidBot = nullptr;
}

bool AI_Football::IsCanBeDump() const
{
    constexpr float kDumbDelay = 5; // seconds
    const FootBallMissionController::FootballTeam& team = *match->TeamByIndex(myTeamIndex);
    return match->gameTime.Value() >= kDumbDelay && !team.stupidBot && !(team.lastStupidBot == this) &&
           team.lastStupidTime + kDumbDelay < match->maxGameTime - match->gameTime.Value();
}

void AI_Football::GiveUp()
{
    _isPowerUpPointValid = false;
    currentState = aiMode::Sleep;
    CheckSituation();
}

void AI_Football::RamWith(CarScript& other, float)
{
    if (!(huntTarget == &other))
        return;
    huntTarget = nullptr;
    GiveUp();
}

// ---------------------------------------------------------------------------------------------------- playing the ball
void AI_Football::Front()
{
    _isCanDromMine = _isCanShoot = false;
    IsBehindBall() ? MoveBall() : MoveBehindBall();
}

void AI_Football::Mid()
{
    _isCanDromMine = _isCanShoot = true;
    MoveBall();
}

void AI_Football::Back()
{
    _isCanDromMine = true;
    _isCanShoot = IsBehindBall();
    _isCanShoot ? MoveBall() : MoveBehindBall();
}

void AI_Football::Sleep()
{
    if (car()->isAccPressed())
        car()->SetAcceleration(false, false, 0);
}

bool AI_Football::IsBehindBall() const
{
    return ball->owner == botPlayerIndex ||
           Distance(wasCar->Owner().Position(), theyGatePos) > Distance(ball->Owner().Position(), theyGatePos);
}

void AI_Football::MoveBall()
{
    if (ball->owner == botPlayerIndex)
    {
        // While a bot has the ball, its weapons kick the ball: the fire slot forward, the drop slot backward.
        const Object& mine = wasCar->Owner();
        _isCanShoot = _isCanShoot && AngleBetween(mine.Forward(), theyGatePos - mine.Position()) < 90;
        _isCanDromMine = false;
        return MoveToPoint(theyGatePos);
    }
    const Constants& constants = Constants::instance();
    if ((currentMoveDelay -= FramesPassed()) <= 0)
    {
        currentBallMovePoint =
            ball->Owner().Position() + ball->localRigidbody().Velocity() * constants.kFootballAI_SpeedExtrapolate;
        currentMoveDelay += float(constants.kFootballAI_MoveBallDelayMax + 1);
    }
    MoveToPoint(currentBallMovePoint);
}

void AI_Football::MoveBehindBall()
{
    constexpr float Behind = 15, Aside = 2.5f; // metres
    if (!std::exchange(_isBehindPointValid, true))
    {
        const Vector3 at = ball->Owner().Position();
        _behindPoint = at - Normalized(theyGatePos - at) * Behind +
                       Vector3{Dice::Float(-Aside, Aside), Dice::Float(-Aside, Aside), Dice::Float(-Aside, Aside)};
    }
    // Drives around a puck, or around a team member with the ball. Otherwise the bot would push them toward its own
    // goal.
    constexpr float Clear = 5; // metres
    const bool goesRound = !ball->isCanBeOwned || (ball->owner && ball->owner->teamIndex == myTeamIndex);
    const Vector3 place = wasCar->Owner().Position(), toBall = Flat(ball->Owner().Position() - place);
    const Vector3 way = Normalized(Flat(_behindPoint - place)), right{way.z, 0, -way.x};
    const float across = Dot(toBall, right);
    const bool isInWay = goesRound && Dot(toBall, way) > 0 && std::abs(across) < Clear;
    MoveToPoint(isInWay ? place + toBall - right * (across > 0 ? Clear : -Clear) : _behindPoint);
}

void AI_Football::MoveToPoint(Vector3 point)
{
    moveToPoint = point;
    car()->SetTargetAngle(NeedAngle(point));
    car()->SetAcceleration(true, false, 1);
}

// --------------------------------------------------------------------------------------------- opponents and power-ups
void AI_Football::Hunt()
{
    _isCanDromMine = _isCanShoot = true;
    if (!huntTarget)
    {
        std::vector<CarScript*> cars;
        for (const Ref<Driver>& driver : match->AnotherTeam(myTeamIndex).teamList)
            if (CarScript* other = driver->currentCar.Get(); other && !other->isDestroyed)
                cars.push_back(other);
        if (cars.empty())
            return GiveUp();
        huntTarget = cars[std::size_t(Dice::Int(0, int(cars.size())))];
    }
    if (huntTarget->isDestroyed)
        return GiveUp();
    MoveToPoint(huntTarget->Owner().Position() +
                huntTarget->cachedRigidBody()->Velocity() * Constants::instance().kFootballAI_SpeedExtrapolate);
}

void AI_Football::Powerup()
{
    constexpr float ReachedSquared = 5; // m²
    _isCanDromMine = _isCanShoot = false;
    if (!_isPowerUpPointValid)
    {
        const ObjectCache& cache = ObjectCache::instance();
        std::vector<Object*> orbs;
        for (const auto* kind : {&cache.orbBuff, &cache.orbDrop, &cache.orbFire})
            for (Object* orb : kind->GetAliveItems())
                orbs.push_back(orb);
        if (orbs.empty())
            return GiveUp();
        powerUpPoint = orbs[std::size_t(Dice::Int(0, int(orbs.size())))]->Position();
        _isPowerUpPointValid = true;
    }
    MoveToPoint(powerUpPoint);
    if (LengthSquared(car()->Owner().Position() - powerUpPoint) < ReachedSquared ||
        Dice::Float() > std::pow(Constants::instance().kFootballAI_RunToPowerUp, FramesPassed()))
        GiveUp();
}

void AI_Football::DrawWay(Blends& blends)
{
    const Vector3 place = car()->Owner().Position();
    DrawLine(blends, place, moveToPoint, {1, 0.9f, 0.1f});
    if (currentState != aiMode::Hunt || !huntTarget)
        return;
    constexpr Color red{1, 0.2f, 0.2f};
    const Vector3 target = huntTarget->Owner().Position();
    DrawLine(blends, place, target, red);
    blends.Puff(target + Up, /*radius=*/1, 0, Tint::Cover(red), Tint::Cover(red));
}

DESCRIBE(AI_Football, AI_Deathmatch);
