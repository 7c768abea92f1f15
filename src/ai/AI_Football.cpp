#include "ai/AI_Football.h"

#include "app/Constants.h"
#include "combat/ObjectCache.h"
#include "engine/core/Clock.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "modes/FootballGate.h"
#include "modes/FootBallItem.h"
#include "modes/FootBallMissionController.h"
#include "vehicle/CarScript.h"

// The field that a car can use, metres from its middle.
static Vector3 OnField(Vector3 point)
{
    constexpr float Length = 37, Width = 15;
    return {Clamp(point.x, -Length, Length), 0, Clamp(point.z, -Width, Width)};
}

// -------------------------------------------------------------------------------------------------------- what it sees
void AI_Football::InitFootbalBasics()
{
    match = dynamic_cast<FootBallMissionController*>(GameMissionController::Instance());
    ball = FootBallItem::instance;
    const Driver* const me = botPlayerIndex.Get();
    if (!match || !me || !match->TeamByIndex(me->teamIndex))
        return;
    myTeamIndex = me->teamIndex;
    const FootballGate *mine = match->TeamByIndex(myTeamIndex)->gate.Get(),
                       *theirs = match->AnotherTeam(myTeamIndex).gate.Get();
    if (!mine || !theirs)
        return;
    myGatePos = mine->Owner().Position(), theyGatePos = theirs->Owner().Position();
    ahead = Normalized(theyGatePos - myGatePos);
}

Vector3 AI_Football::Place() const
{
    return Flat(wasCar->Owner().Position());
}

Vector3 AI_Football::BallSoon(float seconds) const
{
    const CarScript* const carrier = ball->owner ? ball->owner->currentCar.Get() : nullptr;
    const Vector3 speed = carrier ? carrier->cachedRigidBody()->Velocity() : ball->GetBody().Velocity();
    return Flat(ball->Owner().Position() + speed * seconds);
}

bool AI_Football::IsBehindBall(Vector3 ballPlace) const
{
    return Distance(Place(), theyGatePos) > Distance(ballPlace, theyGatePos);
}

// It rolls into the goal, if nobody stands there.
bool AI_Football::IsShotAtUs() const
{
    constexpr float Slow = 2, Soon = 4, Mouth = 8; // m/s, seconds, metres
    if (ball->owner)
        return false;
    const Vector3 rolls = ball->GetBody().Velocity(), at = BallSoon(0);
    const float coming = -Dot(rolls, ahead), seconds = Dot(at - myGatePos, ahead) / std::max(0.1f, coming);
    return coming > Slow && seconds < Soon && std::abs(at.z + rolls.z * seconds) < Mouth;
}

bool AI_Football::IsMineCarrying() const
{
    return ball->owner && ball->owner->teamIndex == myTeamIndex;
}

// How far it is to the ball, for comparison: whoever must turn first has it further.
float AI_Football::Reach(const Driver& driver) const
{
    constexpr float Turned = 8;                       // metres more
    const float wrong = ball->isCanBeOwned ? 10 : 25; // a puck must be met from behind
    const CarScript* const other = driver.currentCar.Get();
    if (!other || other->isDestroyed)
        return 1000;
    const Vector3 way = BallSoon(0.4f) - Flat(other->Owner().Position());
    const float turn = AngleBetween(other->Owner().Forward(), way) / 180;
    return Length(way) + Turned * turn + (Dot(way, ahead) < 0 ? wrong : 0);
}

const CarScript* AI_Football::Nearest(Vector3 to, int team, const CarScript* except) const
{
    const CarScript* nearest = nullptr;
    for (const Ref<Driver>& driver : match->TeamByIndex(team)->teamList)
        if (const CarScript* other = driver->currentCar.Get(); other && other != except && !other->isDestroyed)
            if (!nearest || Distance(other->Owner().Position(), to) < Distance(nearest->Owner().Position(), to))
                nearest = other;
    return nearest;
}

std::vector<Ref<Driver>> AI_Football::GetPlayers()
{
    return match ? match->AnotherTeam(myTeamIndex).teamList : std::vector<Ref<Driver>>();
}

// ---------------------------------------------------------------------------------------------------------- each frame
void AI_Football::OnFrame()
{
    if (!missionController)
        missionController = GameMissionController::Instance();
    else if (!missionController->IsPlay())
        return;
    CarScript* const mine = car();
    if (!mine || mine->isDestroyed)
        return;
    if (!match || !ball || myTeamIndex == 0)
        InitFootbalBasics();
    if (!match || !ball || match->isGoalAnimation())
        return;
    if (Stuck())
        return;
    dumping -= Clock::FrameTime();
    kickThink -= Clock::FrameTime();
    if (dumping < 0)
    {
        constexpr float Soon = 0.3f, Late = 0.7f; // seconds
        CheckSituation();
        dumping = Dice::Float(Soon, Late);
    }

    isWaiting = false;
    const bool carries = ball->owner && ball->owner == botPlayerIndex;
    _isCanShoot = _isCanDromMine = !carries; // it would kick the ball
    if (carries)
        Carry();
    else if (currentState == aiMode::Front)
        Front();
    else if (currentState == aiMode::Mid)
        Mid();
    else if (currentState == aiMode::Back)
        Back();
    else if (currentState == aiMode::Hunt)
        Hunt();
    else if (currentState == aiMode::PowerUp)
        Powerup();
    else
        Sleep();
    CheckAbilitysUse();
}

bool AI_Football::Stuck()
{
    if (isWaiting)
    {
        StandsOnPurpose();
        return false;
    }
    constexpr float Home = 20; // metres: in reverse it would take the ball into its own goal
    const bool isOnItsWay = match && ball && ball->owner && ball->owner == botPlayerIndex &&
                            Distance(Place(), myGatePos) < Home && Dot(car()->Owner().Forward(), ahead) > 0;
    return !isOnItsWay && AI_Deathmatch::Stuck();
}

// --------------------------------------------------------------------------------------------------------------- roles
void AI_Football::CheckSituation()
{
    if (!match || !ball || !botPlayerIndex || myTeamIndex == 0)
        return;
    const Constants& constants = Constants::instance();
    FootBallMissionController::FootballTeam& team = *match->TeamByIndex(myTeamIndex);
    const bool hasOtherPlans = currentState == aiMode::Hunt || currentState == aiMode::PowerUp;
    if (!hasOtherPlans)
    {
        currentState = ChooseRole();
        if (currentState == aiMode::Mid && !IsMineCarrying() && IsCanBeDump())
        {
            currentState = Dice::Float() > constants.kFootballAI_HuntOrPowerUp ? aiMode::PowerUp : aiMode::Hunt;
            team.stupidBot = team.lastStupidBot = this;
            team.lastStupidTime = match->maxGameTime - match->gameTime.Value();
            _isPowerUpPointValid = false;
        }
    }
}

AI_Football::aiMode AI_Football::ChooseRole()
{
    constexpr float Keeps = 5; // metres that a role is worth: nobody changes all the time
    const FootBallMissionController::FootballTeam& team = *match->TeamByIndex(myTeamIndex);
    if (ball->owner == botPlayerIndex)
        return aiMode::Front;

    // Whoever plays along: the others have something else in mind.
    const auto isFree = [](const Driver& driver)
    {
        const auto* bot = driver.currentCar ? dynamic_cast<const AI_Football*>(driver.currentCar->myAi.Get()) : nullptr;
        return bot && !driver.currentCar->isDestroyed && bot->currentState != aiMode::Hunt &&
               bot->currentState != aiMode::PowerUp;
    };
    const float mine = Reach(*botPlayerIndex) - (currentState == aiMode::Front ? Keeps : 0);
    const float home = Distance(Place(), myGatePos) - (currentState == aiMode::Back ? Keeps : 0);
    bool isFirst = !IsMineCarrying(), isLast = true;
    for (const Ref<Driver>& driver : team.teamList)
    {
        const CarScript* const other = driver->currentCar.Get();
        if (driver == botPlayerIndex || !other || other->isDestroyed)
            continue;
        if (isFree(*driver))
        {
            isFirst = isFirst && mine <= Reach(*driver);
            const auto& bot = static_cast<const AI_Football&>(*other->myAi);
            if (bot.currentState != aiMode::Front)
                isLast = isLast && home <= Distance(Flat(other->Owner().Position()), myGatePos);
        }
        else if (!driver->isAI)
        {
            // A player at the ball, who moves: it is his.
            constexpr float Moving = 6, Close = 14; // m/s, metres
            const bool isAtIt = Length(other->cachedRigidBody()->Velocity()) > Moving && Reach(*driver) < Close;
            isFirst = isFirst && !(isAtIt && !ball->owner && Reach(*driver) < mine);
        }
    }
    if (isLast && IsShotAtUs())
        return aiMode::Back;
    return isFirst ? aiMode::Front : isLast ? aiMode::Back : aiMode::Mid;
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
    FootBallMissionController::FootballTeam& team = *match->TeamByIndex(myTeamIndex);
    if (team.stupidBot == this)
        team.stupidBot = nullptr;
    huntTarget = nullptr;
    _isPowerUpPointValid = false;
    currentState = aiMode::Sleep;
    CheckSituation();
}

void AI_Football::RamWith(CarScript& other, float)
{
    if (currentState == aiMode::Hunt && huntTarget == &other)
        GiveUp();
}

// ------------------------------------------------------------------------------------------------------------- driving
void AI_Football::DrawWay(Blends& blends)
{
    const Vector3 place = Place();
    DrawLine(blends, place, moveToPoint, {1, 0.9f, 0.1f});
    if (currentState == aiMode::Hunt && huntTarget)
        DrawLine(blends, place, huntTarget->Owner().Position(), {1, 0.2f, 0.2f});
}

// Beside a puck that it would push home.
Vector3 AI_Football::PastPuck(Vector3 point) const
{
    constexpr float Clear = 5, Look = 20; // metres
    const Vector3 toPuck = BallSoon(0.2f) - Place(), way = Normalized(point - Place()), right{way.z, 0, -way.x};
    const float along = Dot(toPuck, way), across = Dot(toPuck, right);
    if (ball->isCanBeOwned || Dot(way, ahead) > 0.2f || along < 0 || along > Look || std::abs(across) > Clear)
        return point;
    const float off = std::asin(std::min(1.f, Clear / Length(toPuck))) / ToRadians;
    return Place() + Turn(across > 0 ? -off : off, Up) * Normalized(toPuck) * Look;
}

// Too close to steer round it.
bool AI_Football::PushesPuckHome() const
{
    constexpr float Close = 8, Beside = 35; // metres, degrees
    const Vector3 toPuck = BallSoon(0) - Place(), nose = wasCar->Owner().Forward();
    const Vector3 closing = wasCar->cachedRigidBody()->Velocity() - ball->GetBody().Velocity();
    return !ball->isCanBeOwned && Dot(nose, ahead) < -0.3f && Length(toPuck) < Close &&
           AngleBetween(nose, toPuck) < Beside && Dot(closing, toPuck) > 0;
}

void AI_Football::MoveToPoint(Vector3 point)
{
    point = moveToPoint = PastPuck(point);
    CarScript& mine = *car();
    const Vector3 way = point - Place();
    const float turn = AngleBetween(mine.Owner().Forward(), way), speed = Length(mine.cachedRigidBody()->Velocity());
    // Close to it and beside it, it would only circle.
    constexpr float Beside = 50, Close = 14, Slow = 9; // degrees, metres, m/s
    bool isTight = turn > Beside && Length(way) < Close;
    constexpr float Home = 17; // metres: whoever gets the ball here must not roll on into the own goal with it
    isTight = isTight || (Distance(Place(), myGatePos) < Home && Dot(mine.Owner().Forward(), ahead) < -0.3f);
    mine.SetTargetAngle(NeedAngle(point));
    // At the ball it takes care, so that others catch it: else nearly every attack is a goal. A player's mates leave
    // the goals to him.
    constexpr float Mate = 0.75f, Rival = 1.35f;
    const Driver* const player = match->Me();
    const bool isPlayed = player && player->currentCar && !player->currentCar->myAi;
    const float care = !isPlayed ? 1 : player->teamIndex == myTeamIndex ? Mate : Rival;
    constexpr float Carrying = 13; // m/s
    const float pace = ball->owner == botPlayerIndex ? Carrying * care : speed + 1;
    mine.SetAcceleration(speed < pace, (isTight && speed > Slow) || PushesPuckHome(), 1);
}

void AI_Football::MoveBall()
{
    const Constants& constants = Constants::instance();
    if (currentMoveDelay-- <= 0)
    {
        const float seconds =
            constants.kFootballAI_SpeedExtrapolate + Clamp(Distance(Place(), BallSoon(0)) / 40, 0, 0.6f);
        currentBallMovePoint = BallSoon(seconds);
        currentMoveDelay = constants.kFootballAI_MoveBallDelayMax;
    }
    MoveToPoint(currentBallMovePoint);
}

// Where a free puck slides until the car can be there.
Vector3 AI_Football::MeetingPoint() const
{
    constexpr float Pace = 14, Longest = 2, Drag = 0.3f;   // m/s, seconds, a second
    constexpr float HalfLength = 38.4f, HalfWidth = 16.4f; // metres that it can get from the middle
    const float seconds = std::min(Longest, Distance(Place(), BallSoon(0)) / Pace);
    const Vector3 there = BallSoon((1 - std::exp(-Drag * seconds)) / Drag);
    return {Clamp(there.x, -HalfLength, HalfLength), 0, Clamp(there.z, -HalfWidth, HalfWidth)};
}

// Toward the other goal, and the less exactly the further it is. From the own end sideways, round the corner.
Vector3 AI_Football::ShotFrom(Vector3 at) const
{
    constexpr float OwnEnd = 35, Post = 3, Board = 14, Near = 15, HalfMouth = 4; // metres from the middle; metres
    constexpr float Fine = 15, Rough = 70, Anywhere = 100;                       // degrees beside
    constexpr float Slow = 3, Home = 25;                                         // m/s, metres
    const float outward = std::abs(at.z) > Post ? at.z : at.z - Place().z, far = Distance(at, theyGatePos);
    const Vector3 best = -Dot(at, ahead) > OwnEnd ? Vector3(0, 0, outward > 0 ? 1 : -1)
                         : std::abs(at.z) > Board ? ahead
                                                  : Normalized(Flat(theyGatePos - at));
    const bool lies = Length(ball->GetBody().Velocity()) < Slow && Distance(at, myGatePos) > Home;
    const float beside =
        lies ? Anywhere
             : std::max(std::atan(HalfMouth / far) / ToRadians, Lerp(Fine, Rough, Clamp01(far / Near / 2 - 0.5f)));
    const Vector3 way = Turn(Clamp(SignedAngle(best, at - Place(), Up), -beside, beside), Up) * best;
    return Normalized(way - ahead * std::min(0.f, Dot(way, ahead))); // never home
}

// It comes from behind on a curve that a car can drive: whoever grazes the puck from in front sends it home.
void AI_Football::MoveBehindPuck()
{
    constexpr float Turning = 8, Nose = 3.5f;                          // metres
    constexpr float GoalLine = 39.5f, HalfLength = 32, HalfWidth = 10; // from the middle; where it has room to turn
    constexpr float Aligned = 35;                                      // degrees
    if (std::abs(Place().x) > GoalLine)                                // out of the goal first
        return MoveToPoint(Place() * 0.7f);
    const Vector3 at = MeetingPoint(), way = ShotFrom(at), right{way.z, 0, -way.x}, spot = at - way * Nose;
    CarScript& mine = *car();
    const Vector3 toSpot = spot - Place(), soon = Place() + mine.Owner().Forward() * Turning; // it keeps to its side
    const auto outside = [&](float side)
    {
        const Vector3 centre = spot + right * (side * Turning);
        return std::max(0.f, std::abs(centre.x) - HalfLength) + std::max(0.f, std::abs(centre.z) - HalfWidth);
    };
    float side = Dot(spot - soon, right) > 0 ? -1.f : 1.f; // of the line that it wants to come along
    if (AngleBetween(toSpot, way) > Aligned && outside(-side) < outside(side))
        side = -side;
    const Vector3 toCentre = spot + right * (side * Turning) - Place();
    const float round = std::asin(std::min(1.f, Turning / Length(toCentre))) / ToRadians;
    moveToPoint = PastPuck(Place() + Turn(-side * round, Up) * toCentre);
    mine.SetTargetAngle(NeedAngle(moveToPoint));
    mine.SetAcceleration(true, PushesPuckHome(), 1);
}

void AI_Football::Front()
{
    if (ball->isCanBeOwned)
        return MoveBall();
    if (!LeavesScrum())
        MoveBehindPuck();
}

// When both sides press the puck against the boards, the one that attacks there makes room, and tries again.
bool AI_Football::LeavesScrum()
{
    constexpr float Same = 3, Patience = 4, Back = 1.5f; // metres, seconds
    const Vector3 at = BallSoon(0);
    lies += Clock::FrameTime();
    if (Distance(at, liesAt) > Same || lies > Patience + Back)
        lies = 0, liesAt = at;
    if (lies < Patience || Dot(at, ahead) < 0)
        return false;
    car()->SetTargetAngle(Heading(car()->Owner().Forward()));
    car()->SetAcceleration(true, /*isBack*/ true, 1);
    return true;
}

// With the ball on its roof.
void AI_Football::Carry()
{
    constexpr float Inside = 3, Dodge = 7, Look = 16; // metres
    const CarScript& mine = *car();
    Vector3 target = OpenMouth() + ahead * Inside;
    const Vector3 way = Normalized(Flat(target - Place())), side{-way.z, 0, way.x};
    if (const CarScript* rival = Nearest(Place() + way * 8.f, 3 - myTeamIndex))
    {
        const Vector3 toRival = Flat(rival->Owner().Position()) - Place();
        const float along = Dot(toRival, way), across = Dot(toRival, side);
        if (along > 0 && along < Look && std::abs(across) < Dodge)
            target = OnField(Place() + way * Look - side * (across >= 0 ? Dodge : -Dodge));
    }
    constexpr float Home = 14; // metres: turning here would bring it into the own goal
    if (Distance(Place(), myGatePos) < Home && Dot(mine.Owner().Forward(), ahead) < -0.1f)
    {
        car()->SetTargetAngle(Heading(ahead));
        return car()->SetAcceleration(true, /*isBack*/ true, 1);
    }
    MoveToPoint(target);
    if (kickThink > 0)
        return;
    kickThink = Dice::Float(0.3f, 0.9f);
    const float aside = SignedAngle(Flat(mine.Owner().Forward()), Flat(theyGatePos - Place()), Up);
    if (IsKickWorth(aside + aim) || PassIfPressed())
    {
        LaunchRocket();
        aim = Dice::Float(-aimError, aimError);
    }
}

// The side of the other goal that nobody keeps.
Vector3 AI_Football::OpenMouth() const
{
    constexpr float Keeps = 14, Corner = 3; // metres from the goal, from its middle
    const CarScript* const keeper = Nearest(theyGatePos, 3 - myTeamIndex);
    if (!keeper || Distance(keeper->Owner().Position(), theyGatePos) > Keeps)
        return theyGatePos;
    return theyGatePos + Vector3(0, 0, keeper->Owner().Position().z > 0 ? -Corner : Corner);
}

// It would go between the posts, as far as it can tell.
bool AI_Football::IsKickWorth(float aside)
{
    constexpr float Farthest = 18, HalfMouth = 4.5f; // metres
    const float far = Distance(Place(), theyGatePos);
    return far < Farthest && std::abs(std::tan(aside * ToRadians) * far) < HalfMouth && std::abs(aside) < 60;
}

bool AI_Football::PassIfPressed()
{
    constexpr float Pressed = 9, Far = 40, Cone = 14; // metres, degrees
    const CarScript& mine = *car();
    const CarScript* const rival = Nearest(Place(), 3 - myTeamIndex);
    if (!rival || Distance(rival->Owner().Position(), mine.Owner().Position()) > Pressed)
        return false;
    for (const Ref<Driver>& driver : match->TeamByIndex(myTeamIndex)->teamList)
    {
        const CarScript* const mate = driver->currentCar.Get();
        if (!mate || mate == &mine || mate->isDestroyed)
            continue;
        const Vector3 way = Flat(mate->Owner().Position()) - Place();
        if (Length(way) < Far && Dot(way, ahead) > 0 && AngleBetween(Flat(mine.Owner().Forward()), way) < Cone)
            return true;
    }
    // Anywhere but here; from before the goal also to the side.
    const float home = Distance(Place(), myGatePos);
    return AngleBetween(Flat(mine.Owner().Forward()), ahead) < (home < 12 ? 95 : home < 25 ? 45 : 0);
}

// Free ahead of whoever has the ball; against a rival, between him and the goal.
void AI_Football::Mid()
{
    const Vector3 at = BallSoon(0.3f);
    const CarScript* const rival = ball->owner && !IsMineCarrying() ? ball->owner->currentCar.Get() : nullptr;
    if (rival)
    {
        constexpr float Close = 13, Before = 9; // metres
        const Vector3 there = Flat(rival->Owner().Position());
        return MoveToPoint(Distance(there, Place()) < Close ? at : there + Normalized(myGatePos - there) * Before);
    }
    // While it is at home, one more stands in its way.
    constexpr float Danger = 34, Share = 0.45f; // metres to the own goal; of the way there
    if (!IsMineCarrying() && Distance(at, myGatePos) < Danger)
    {
        const Vector3 block = Lerp(at, myGatePos, Share);
        return MoveToPoint(Distance(block, Place()) < 4 ? at : block);
    }
    constexpr float Ahead = 14, Aside = 9; // metres
    const float side = at.z > 0 ? -1.f : 1.f;
    const Vector3 free = at + ahead * Ahead + Vector3(0, 0, side * Aside);
    MoveToPoint(OnField(free + Turn(float(Clock::Now()) * 60, Up) * Forward * 7.f)); // nobody stands there and waits
}

// Forward and back along the line, where the ball would come in; out at whoever comes close.
void AI_Football::Back()
{
    constexpr float Out = 9; // metres from the goal
    const Vector3 at = BallSoon(0.3f);
    const bool isClose = Distance(at, myGatePos) < Out;
    if (isClose && ball->isCanBeOwned && !IsMineCarrying() && !IsShotAtUs())
        return MoveBall();
    // A puck behind him he would push in on his line.
    if (isClose && !ball->isCanBeOwned && !(IsBehindBall(at) && IsShotAtUs()))
        return MoveBehindPuck();
    KeepLine(at);
}

void AI_Football::KeepLine(Vector3 at)
{
    constexpr float Before = 6.5f, HalfMouth = 5, Near = 7; // metres
    CarScript& mine = *car();
    const Vector3 way = at - myGatePos;
    const float share = Before / std::max(Before, std::abs(way.x));
    // Where it crosses his line, or on the way from the ball to the middle of the goal.
    const Vector3 rolls = ball->owner ? Vector3(0) : ball->GetBody().Velocity();
    const float coming = -Dot(rolls, ahead), seconds = (std::abs(way.x) - Before) / std::max(1.f, coming);
    const bool isShot = IsShotAtUs() && seconds > 0;
    // From afar he covers the near corner, and leaves the other one; whoever comes close finds him in his way. He never
    // stands still, also not at the end of his line.
    constexpr float Close = 11, Afar = 19; // metres
    const float afar = Clamp01((std::abs(way.x) - Close) / (Afar - Close));
    const float leisure = isShot ? Clamp01(seconds - 1) : 1; // a slow puck may take long
    const float restless = leisure * Lerp(1.2f, 1.8f, afar) * std::sin(float(Clock::Now()) * 1.5f);
    const float covers = isShot ? at.z + rolls.z * seconds : way.z * share * Lerp(1, 2, afar);
    const Vector3 post{myGatePos.x + ahead.x * Before, 0, Clamp(covers, -HalfMouth, HalfMouth) + restless};
    const Vector3 toPost = post - Place();
    if (std::abs(toPost.x) > 3.5f || std::abs(toPost.z) > Near + HalfMouth)
        return MoveToPoint(post);

    isWaiting = true;
    const bool isNorth = mine.Owner().Forward().z >= 0;
    const float along = isNorth ? toPost.z : -toPost.z;
    const float speed = Dot(mine.cachedRigidBody()->Velocity(), mine.Owner().Forward());
    // Its line drifts: it steers back while it rolls.
    const float drift = Clamp(toPost.x * 6, -25, 25) * (isNorth ? 1.f : -1.f) * (along >= 0 ? 1.f : -1.f);
    mine.SetTargetAngle((isNorth ? 0.f : 180.f) + drift);
    constexpr float Fastest = 10; // m/s: whoever cuts across his goal leaves him behind
    const float wanted = Clamp(along * 3, -Fastest, Fastest);
    constexpr float Patience = 1.5f; // seconds that something is in its way
    blocked = std::abs(wanted) > 2 && std::abs(speed) < 1 ? blocked + Clock::FrameTime()
              : std::abs(speed) > 3                       ? 0
                                                          : blocked;
    if (blocked > Patience)
    {
        isWaiting = false; // it backs out, and comes anew
        return MoveToPoint(Vector3(0));
    }
    if (std::abs(wanted - speed) < 1)
        mine.SetAcceleration(false, false, 0);
    else
        mine.SetAcceleration(true, wanted < speed, Clamp01(std::abs(wanted - speed) / 6));
}

void AI_Football::Sleep()
{
    CarScript& mine = *car();
    if (mine.isAccPressed())
        mine.SetAcceleration(false, false, 0);
}

// ------------------------------------------------------------------------------------------------------- other plans
void AI_Football::Hunt()
{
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
    MoveToPoint(Flat(huntTarget->Owner().Position() +
                     huntTarget->cachedRigidBody()->Velocity() * Constants::instance().kFootballAI_SpeedExtrapolate));
}

void AI_Football::Powerup()
{
    if (!_isPowerUpPointValid)
    {
        const ObjectCache& cache = ObjectCache::instance();
        std::vector<Object*> orbs;
        for (const auto* kind : {&cache.orbBuff, &cache.orbDrop, &cache.orbFire})
            for (Object* orb : kind->GetAliveItems())
                orbs.push_back(orb);
        if (orbs.empty())
            return GiveUp();
        powerUpPoint = Flat(orbs[std::size_t(Dice::Int(0, int(orbs.size())))]->Position());
        _isPowerUpPointValid = true;
    }
    constexpr float There = 5; // squared metres
    MoveToPoint(powerUpPoint);
    if (LengthSquared(Place() - powerUpPoint) < There || Dice::Float() > Constants::instance().kFootballAI_RunToPowerUp)
        GiveUp();
}

DESCRIBE(AI_Football, AI_Deathmatch, aimError);
