#include "modes/FootBallItem.h"

#include "app/Constants.h"
#include "combat/Damage.h"
#include "combat/DamagerRootNode.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "engine/sound/AudioSource.h"
#include "framework/shared_objects/VelocityBasedShareObject.h"
#include "modes/FootballGate.h"
#include "modes/FootBallMissionController.h"
#include "modes/InvulBall.h"
#include "round/OnlineRound.h"
#include "round/SharedObjectsController.h"
#include "vehicle/CarLifeDeathCollider.h"
#include "vehicle/CarScript.h"

static constexpr float UntouchableTime = 0.5f; // seconds after the release
static constexpr float ExplosionPower = 1000;  // N s

static SharedObjectsController& SharedObjects()
{
    return SharedObjectsController::Instance();
}

FootBallItem::FootBallItem() = default;
FootBallItem::~FootBallItem() = default;

void FootBallItem::OnCreated()
{
    if (instance)
        LogError("Two or more football balls!");
    instance = this;
    if (!OnlineRound::Now())
    {
        if (Invul)
            Owner().Destroy(*Invul);
        return;
    }
    MultiplayerSharedObject = std::make_unique<Vek::VelocityBasedShareObject>(
        SharedObjectsController::FootballItem, Owner(), [] { return SharedObjects().HeroSlave(); },
        &SharedObjectsController::SendInfo, Constants::LayerWalls);
    MultiplayerSharedObject->Start();
    SharedObjects().RegisterSharedObject(*MultiplayerSharedObject);
}

void FootBallItem::OnDestroyed()
{
    if (!MultiplayerSharedObject)
        return;
    MultiplayerSharedObject->Stop();
    SharedObjects().UnregisterSharedObject(*MultiplayerSharedObject);
    MultiplayerSharedObject.reset();
}

void FootBallItem::OnStarted()
{
    Appear();
}

Body& FootBallItem::localRigidbody() const
{
    return *Owner().Get<Body>();
}

Collider& FootBallItem::localCollider() const
{
    return *Owner().Get<Collider>();
}

// ---------------------------------------------------------------------------------------------------- free or carried
Vector3 FootBallItem::CentreSpot() const
{
    return {0, localRigidbody().Frozen() & Body::MoveY ? 0.f : 1.f, 0};
}

void FootBallItem::Appear()
{
    lastHiter = -1;
    for (Hit& hit : lastHits)
        hit = {};
    isHidden = false;
    Drop(CentreSpot());
    localRigidbody().SetAngularVelocity(Vector3(0));
    AppearAnimation();
}

void FootBallItem::AppearAnimation()
{
    if (AnimationPlayer* animation = Owner().Get<AnimationPlayer>())
        animation->Restart(animation->clip);
    if (additivaAnimationOnAppear)
        additivaAnimationOnAppear->Restart(additivaAnimationOnAppear->clip);
    if (MultiplayerSharedObject)
        MultiplayerSharedObject->Suspend(3);
}

void FootBallItem::Drop(Vector3 position)
{
    if (owner)
        HitBy(*owner); // counts as the last touch
    const CarScript* const car = owner ? owner->currentCar.Get() : nullptr;
    const Vector3 speed = car ? car->cachedRigidBody()->Velocity() : Vector3(0);
    Owner().SetParent(nullptr);
    Owner().SetPose(position, NoTurn);
    localRigidbody().SetKinematic(false);
    localCollider().SetTrigger(false);
    localRigidbody().SetVelocity(speed);
    untouchibleUntil = Clock::Now() + UntouchableTime;
    touching.clear();
    visibleItem->SetActive(!isHidden);
    buffObject->SetActive(false);
    owner = nullptr;
}

void FootBallItem::Drop()
{
    Drop(Owner().Position());
}

void FootBallItem::Hide()
{
    owner = nullptr;
    Owner().SetParent(nullptr); // otherwise the ball would disappear together with the car of a player who leaves
    if (!localRigidbody().IsKinematic())
    {
        localRigidbody().SetVelocity(Vector3(0));
        localRigidbody().SetAngularVelocity(Vector3(0));
    }
    visibleItem->SetActive(false);
    buffObject->SetActive(false);
    isHidden = true;
}

void FootBallItem::PickUp(Driver& driver, bool isFromNet)
{
    if (isHidden) // a late message about a catch before the goal
        return;
    OnlineRound* const online = OnlineRound::Now();
    if (!online || isFromNet)
        return PickUpAction(driver);
    if (!online->HeroSlave()) // two clients may both believe they are the master, so the server decides
        online->FBCatch(driver.index);
}

void FootBallItem::PickUpAction(Driver& driver)
{
    CarScript* const car = driver.currentCar.Get();
    if (!car)
        return;
    if (car->isDestroyed) // online, the new carrier can die before the message arrives; the ball is free then
    {
        if (owner)
            Drop();
        return;
    }
    if (owner)
        HitBy(*owner);
    owner = driver;
    HitBy(driver);
    localRigidbody().SetKinematic(true);
    localCollider().SetTrigger(true);
    Owner().SetParent(&car->Owner());
    Owner().SetLocalPosition(Up);
    Owner().SetLocalRotation(NoTurn);
    visibleItem->SetActive(false); // buffObject replaces it at the same position
    buffObject->SetActive(true);
}

// --------------------------------------------------------------------------------------------------------------- kicks
void FootBallItem::Kick(Vector3 direction, float power, bool isFromNet)
{
    if (isHidden)
        return;
    LogInfo("Kick");
    const Vector3 way = Normalized(direction);
    if (OnlineRound* online = OnlineRound::Now(); online && !isFromNet)
        online->FBKick(Owner().Position(), way * power);
    Drop();
    Body& body = localRigidbody();
    body.SetVelocity(way * Dot(body.Velocity(), way)); // removes the sideways speed of a sliding car
    body.Add(way * (hitPower * power), Push::Impulse);
    if (collisionAudio)
        collisionAudio->PlayOnce("ball_kick");
}

void FootBallItem::ExplosionKick(Vector3 direction, Driver* kicker, float power, bool isFromNet, Vector3 from)
{
    LogInfo("ExplosionKick");
    const bool isOnline = OnlineRound::Now();
    if (isOnline)
        SharedObjects().SuspendObject(SharedObjectsController::FootballItem, 0.4f); // lets the push take effect first
    if (isOnline && !isFromNet && kicker && kicker->IsHero())
    {
        LogInfo("applicant for master");
        SharedObjects().ReportTouch(true);
    }
    if (kicker)
        HitBy(*kicker);
    else
    {
        Owner().SetPosition(from);
        if (isOnline)
            LogInfo("No driver");
    }
    if (!localRigidbody().IsKinematic() && !isHidden)
        localRigidbody().Add(Normalized(direction) * (ExplosionPower * power), Push::Impulse);
}

void FootBallItem::OnStep()
{
    // If two cars reach the ball in the same step, as at a kick-off, a random one gets it. Otherwise the same team
    // would win every kick-off.
    if (!touching.empty())
        TouchedBy(*touching[std::size_t(Dice::Int(0, int(touching.size())))]);
    touching.clear();
    if (CarScript* const car = owner ? owner->currentCar.Get() : nullptr)
        SlowDown(*car);
    const Vector3 velocity = localRigidbody().Velocity();
    const float speed = Length(velocity);
    if (!localRigidbody().IsKinematic() && speed > maxSpeed)
        localRigidbody().SetVelocity(velocity * (maxSpeed / speed));
}

void FootBallItem::SlowDown(CarScript& carrier) const
{
    constexpr float brake = 60; // m/s², stronger than any engine
    Body& body = *carrier.cachedRigidBody();
    const Vector3 velocity = body.Velocity();
    const float speed = Length(velocity);
    if (speed > maxCarrierSpeed && Damage::IsAppliedHere(&carrier))
        body.SetVelocity(velocity * (std::max(maxCarrierSpeed, speed - brake * Clock::Step) / speed));
}

// ------------------------------------------------------------------------------------------------------------ contacts
void FootBallItem::OnContactBegan(const Contact& hit)
{
    CarScript* const car = hit.body ? hit.body->Owner().Get<CarScript>() : nullptr;
    if (car && MultiplayerSharedObject)
        ReportTouch(*car, true);
    if (!car || isHidden || isUntouchible())
        return;
    if (collisionAudio && !collisionAudio->IsPlaying())
    {
        collisionAudio->pitch = Dice::Float(0.9f, 1.1f);
        collisionAudio->Play();
    }
    Driver* const driver = car->GetDriver();
    if (!driver || car->isDestroyed || car->GetRootNode()->IsDead())
        return;
    touching.emplace_back(*driver);
}

void FootBallItem::TouchedBy(Driver& driver)
{
    isCanBeOwned ? PickUp(driver, false) : KickFreeBall(driver);
}

void FootBallItem::KickFreeBall(Driver& driver)
{
    HitBy(driver);
    localRigidbody().SetVelocity(ModifyKick(driver, localRigidbody().Velocity()));
}

bool FootBallItem::isUntouchible() const
{
    return Clock::Now() < untouchibleUntil;
}

void FootBallItem::OnContactEnded(const Contact& hit)
{
    CarScript* const car = hit.body ? hit.body->Owner().Get<CarScript>() : nullptr;
    if (car && MultiplayerSharedObject)
        ReportTouch(*car, false);
    // A player who pushes the ball along shoots it when the contact ends, not when it begins.
    const Driver* const driver = car ? car->GetDriver() : nullptr;
    if (driver && driver->teamIndex > 0 && lastHits[driver->teamIndex - 1].driver == driver->index)
        lastHits[driver->teamIndex - 1].time = Clock::Now();
}

// The client whose player touched the ball last simulates it.
void FootBallItem::ReportTouch(CarScript& car, bool collided)
{
    const Driver* const driver = car.GetDriver();
    if (!driver || !driver->IsHero()) // remote cars: their own client reports the touch
        return;
    if (collided)
        MultiplayerSharedObject->Suspend(SharedObjectsController::AverageDelay);
    SharedObjects().ReportTouch(collided);
}

void FootBallItem::HitBy(const Driver& driver)
{
    lastHiter = driver.index;
    if (driver.teamIndex > 0)
        lastHits[driver.teamIndex - 1] = {driver.index, Clock::Now()};
}

int FootBallItem::Scorer(int loserTeam) const
{
    // Seconds. Counts: how long a shot still belongs to the shooter after it has been deflected. Tackle: a defender who
    // keeps the ball for longer has carried it into their own goal.
    constexpr double Counts = 3, Tackle = 1;
    const Hit &shot = lastHits[loserTeam == 1 ? 1 : 0], &save = lastHits[loserTeam == 1 ? 0 : 1];
    const bool isBroughtHome = owner && owner->teamIndex == loserTeam && Clock::Now() - save.time > Tackle;
    return shot.driver >= 0 && Clock::Now() - shot.time < Counts && !isBroughtHome ? shot.driver : lastHiter;
}

void FootBallItem::UpdateGates()
{
    const FootBallMissionController* const match = FootBallMissionController::Instance();
    if (!match)
        return;
    if (const FootballGate* gate = match->TeamByIndex(1)->gate.Get())
        team1GatePosition = gate->Owner().Position();
    if (const FootballGate* gate = match->TeamByIndex(2)->gate.Get())
        team2GatePosition = gate->Owner().Position();
}

// Aim assist: if a shot goes roughly toward the other team's goal, halves the angle to it.
Vector3 FootBallItem::ModifyKick(const Driver& driver, Vector3 velocity) const
{
    const Vector3 target = driver.teamIndex == 2 ? team1GatePosition : team2GatePosition;
    const Vector3 way = Normalized(target - Owner().Position());
    const float speed = Length(velocity);
    return speed > 0 && Dot(velocity, way) > 0 ? (velocity / speed + way) * (0.5f * speed) : velocity;
}

void FootBallItem::PopulateForBallColliders()
{
    const Object* const prefab = FindTemplate("FootballCarCollider");
    if (!prefab)
        return;
    for (const auto& driver : RoundView::Now().Drivers())
        if (CarScript* car = driver->currentCar.Get())
        {
            Object& made = Copy(*prefab, &car->Owner());
            made.Get<CarLifeDeathCollider>()->SetCar(*car);
        }
}

// ---------------------------------------------------------------------------------------------------------- off the field
bool FootBallItem::IsLost(Vector3 place) const
{
    constexpr float Lowest = -1;
    return std::abs(place.x) > field.x || std::abs(place.z) > field.y || place.y < Lowest;
}

void FootBallItem::OnFrame()
{
    constexpr int Every = 10; // frames
    if (Clock::Frame() % Every || !RoundView::Now().IsPlay() || localRigidbody().IsKinematic() || isHidden)
        return;
    const Vector3 place = Owner().Position();
    if (IsLost(place))
        Drop(CentreSpot());
    else if (localRigidbody().Frozen() & Body::MoveY && std::abs(place.y) > 0.1f)
        Owner().SetPosition(Flat(place));
}

DESCRIBE(FootBallItem, Component, isCanBeOwned, hitPower, maxSpeed, maxCarrierSpeed, field, collisionAudio, visibleItem,
         buffObject, additivaAnimationOnAppear, Invul);
