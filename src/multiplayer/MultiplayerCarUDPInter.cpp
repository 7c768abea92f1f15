#include "multiplayer/MultiplayerCarUDPInter.h"

#include "app/Constants.h"
#include "engine/core/World.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "framework/EngineLoop.h"
#include "round/OnlineRound.h"
#include "round/RoundView.h"
#include "round/SendTasks.h"
#include "vehicle/CarScript.h"
#include "vehicle/WheelPower.h"

namespace
{
constexpr int FramesPerSecondSend = 30;
constexpr float SendPeriod = 1.f / FramesPerSecondSend; // seconds
constexpr float extrapolationExtraTime = 0.1f;          // seconds; copies aim slightly into the future
// Copies are only extrapolated for this fraction of a state's age.
constexpr float ExtrapolatedShare = 0.9f;
constexpr float TurnDuration = 0.2f, AccelerationDuration = 0.3f; // seconds of extrapolated turning and acceleration
constexpr float MaxTurnRate = 2.5f;   // rad/s; a car that turns faster is spinning, which doesn't bend its path further
constexpr float MaxAcceleration = 25; // m/s²; higher values come from a collision
constexpr float StaleAge = 0.25f;     // seconds; without a newer state, the copy drives on with its last inputs
// Correction speed per metre of error (1/s), and the increase of this gain with each metre.
constexpr float CorrectionGain = 8, CorrectionRise = 8;
constexpr float CorrectionMax = 28; // m/s; half a metre per frame would look like a jump
// Replaces CorrectionMax within `Near` metres of the player's car, so that late copies don't ram it harder.
constexpr float CorrectionNear = 16, Near = 5; // m/s, m
constexpr float Smooth = 0.5f;                 // fraction of the speed difference that a step corrects
// A contact raises dropSyncTime to at least this fraction of DropSyncTimeMax, so that the copy follows softly.
constexpr float HoldTouching = 0.95f;
constexpr float KnockSpeed = 4;           // m/s of change in one step: the copy hit something
constexpr double KnockDuration = 400;     // ms until states that include the knock have arrived
constexpr float crossPlaneTImeMax = 0.2f; // seconds for which a wall has an effect
constexpr float SnapDistance = 15; // metres; a copy without a target is teleported to states beyond this distance
}

void MultiplayerCarUDPInter::OnEnabled()
{
    _onInstantSync.Subscribe({this, &MultiplayerCarUDPInter::OnInstantSync});
}

void MultiplayerCarUDPInter::OnDisabled()
{
    _onInstantSync.Unsubscribe();
}

void MultiplayerCarUDPInter::OnInstantSync(InstantCarSyncEvent& event)
{
    const bool isInstant = event.Type == InstantCarSyncEvent::SyncType::Instant;
    _intantSyncTimeEnd = isInstant ? Clock::Now() + event.Delta : 0;
    _noSyncTimeEnd = isInstant ? 0 : Clock::Now() + event.Delta;
}

Body* MultiplayerCarUDPInter::LocalRigidbody() const
{
    return Owner().Get<Body>();
}

// ------------------------------------------------------------------------------------------------------------ sending
void MultiplayerCarUDPInter::OnFrame()
{
    crossPlaneTime -= Clock::FrameTime();
    lastUpdateTime -= Clock::UnscaledFrameTime();
    if (lastUpdateTime <= 0)
    {
        lastUpdateTime = SendPeriod;
        isCarWasMovedOutside = true;
    }
    const bool isHeard = OnlineRound::Now(); // false after the connection was lost, while the results are shown
    if (isHeard && currentState() == NetState::Master && IsNeedToSendUpdatePosition())
        SendInfo();
}

bool MultiplayerCarUDPInter::IsNeedToSendUpdatePosition()
{
    return std::exchange(isCarWasMovedOutside, false);
}

void MultiplayerCarUDPInter::SendInfo()
{
    if (netID() <= 0)
        return LogInfo("Hello, my ID <= 0\t", Owner().Name());
    const CarScript& car = *thisCar();
    const float gas = car.accelerationValue();
    const int pedal = gas > 0 ? 1 : gas < 0 ? -1 : 0;
    Dromvex::Client::Launch<Dromvex::Client::SendCarInfoTask>(netID(), car.targetAngle(), pedal, *LocalRigidbody());
}

// ---------------------------------------------------------------------------------------------------------- following
void MultiplayerCarUDPInter::SetNetworkSyncData(const FrameData& frame)
{
    if (_currentFrame && _currentFrame->Time >= frame.Time)
        return;
    _currentFrame = frame;
    CarScript* const car = thisCar();
    if (!car || currentState() != NetState::Slave)
        return;
    car->SetTargetAngle(frame.TargetSteeringAngle);
    car->SetAcceleration(frame.TargetAcceleration != 0, frame.TargetAcceleration < 0,
                         float(std::abs(frame.TargetAcceleration)), /*isFromMyltiplayerManager*/ true);
}

void MultiplayerCarUDPInter::ForgetTarget()
{
    toState.reset();
}

void MultiplayerCarUDPInter::ForgetOwner()
{
    _currentFrame.reset();
    ForgetTarget();
}

void MultiplayerCarUDPInter::OnStep()
{
    const std::optional<Vector3> lastVelocity = std::exchange(correctedVelocity, std::nullopt);
    if (currentState() != NetState::Slave || Clock::Now() < _noSyncTimeEnd)
        return;
    const double now = Vek::SharedTime();
    if (lastVelocity && crossPlaneTime <= 0 &&
        Distance(Flat(LocalRigidbody()->Velocity()), *lastVelocity) > KnockSpeed && !IsKnocked(now))
        Knocked();
    TakeNewest(now);
    dropSyncTime -= Clock::Step;
    if (toState && IsCanAssignPhysSync())
        Follow(Extrapolate(*toState, ExtrapolatedShare * float(now - toState->Time) / 1000));
}

bool MultiplayerCarUDPInter::IsCanAssignPhysSync() const
{
    return dropSyncTime < DropSyncTimeMax();
}

void MultiplayerCarUDPInter::TakeNewest(double now)
{
    const std::optional<FrameData> frame = std::exchange(_currentFrame, std::nullopt);
    const bool isOutdated = frame && frame->Time < knockTime && IsKnocked(now);
    if (frame && !isOutdated && (!toState || frame->Time > toState->Time))
    {
        const bool isFar = !toState && Distance(Owner().Position(), frame->pos) > SnapDistance;
        const bool isInstant = Clock::Now() < _intantSyncTimeEnd;
        if (isInstant)
            LogInfo("InstantSync");
        if (isFar || isInstant)
            Snap(*frame);
        EstimateAcceleration(*frame);
        toState = frame;
    }
    if (toState && now - toState->Time > StaleAge * 1000)
        DriveOn(Extrapolate(*std::exchange(toState, std::nullopt), ExtrapolatedShare * StaleAge).velo);
}

// Removes the correction from the copy's velocity. From then on, the copy drives with its last inputs.
void MultiplayerCarUDPInter::DriveOn(Vector3 velocity)
{
    Body& body = *LocalRigidbody();
    if (dropSyncTime <= 0)
        body.SetVelocity({velocity.x, body.Velocity().y, velocity.z});
}

// A state contains the speed, but not the acceleration. This estimates it from two states.
void MultiplayerCarUDPInter::EstimateAcceleration(const FrameData& next)
{
    const float passed = toState ? float(next.Time - toState->Time) / 1000 : 0;
    float now = passed > 0.01f && passed < 0.2f ? (Length(next.velo) - Length(toState->velo)) / passed : 0;
    if (std::abs(now) > MaxAcceleration)
        now = 0;
    acceleration += (now - acceleration) / 2;
}

// Wheels compute their speed from the distance they moved. Without isRespawned, a teleported car would shoot off
// sideways.
void MultiplayerCarUDPInter::Snap(const FrameData& to)
{
    Owner().SetPose(to.pos, to.rot);
    LocalRigidbody()->SetVelocity(to.velo);
    LocalRigidbody()->SetAngularVelocity(to.avelo);
    if (const CarScript* car = thisCar())
        for (const Ref<WheelPower>& wheel : car->Wheels)
            wheel->isRespawned = true;
}

// Ignores states from before the knock: they would push the copy back into the object that it hit.
void MultiplayerCarUDPInter::Knocked()
{
    ForgetTarget();
    dropSyncTime = DropSyncTimeMax() + DropSyncTimeZeroVal();
    knockTime = Vek::SharedTime();
}

bool MultiplayerCarUDPInter::IsKnocked(double now) const
{
    return now - knockTime < KnockDuration;
}

FrameData MultiplayerCarUDPInter::Extrapolate(FrameData state, float age) const
{
    const Vector3 velocity = AlongWall(state.velo);
    const float speed = Length(velocity);
    const Vector3 accelerating = speed > 1 ? velocity * (acceleration / speed) : Vector3(0); // m/s²
    const float turnRate = std::clamp(state.avelo.y, -MaxTurnRate, MaxTurnRate) * ToDegrees; // degrees per second
    const float accelerationTime = std::min(age, AccelerationDuration);
    state.velo = Turn(turnRate * std::min(age, TurnDuration), Up) * (velocity + accelerating * accelerationTime);

    // Position and rotation are extrapolated further than the velocity.
    const float ahead = age + extrapolationExtraTime, turnTime = std::min(ahead, TurnDuration);
    const float accelerationAhead = accelerationTime + extrapolationExtraTime;
    const Vector3 way = velocity * ahead + accelerating * (accelerationAhead * accelerationAhead / 2);
    state.pos += Turn(turnRate * turnTime / 2, Up) * way;
    state.rot = state.rot * Turn(state.avelo.y * ToDegrees * turnTime, Up);
    if (crossPlaneTime > 0 && Dot(state.pos - crossPlanePoint, crossPlaneNormal) < 0) // behind the wall
        state.pos = crossPlanePoint + AlongWall(state.pos - crossPlanePoint);
    return state;
}

void MultiplayerCarUDPInter::Follow(const FrameData& target)
{
    const float blend = dropSyncTime > 0 ? 1 - dropSyncTime / DropSyncTimeMax() : 1;
    FollowPosition(target, blend);
    const CarScript* const car = thisCar();
    if (!car || !car->isDestroyed)
        FollowRotation(target, blend);
}

void MultiplayerCarUDPInter::FollowPosition(const FrameData& target, float blend)
{
    Body& body = *LocalRigidbody();
    const Vector3 velocity = body.Velocity();
    const CarScript* const near = OwnCarNearby();
    const Vector3 wantedVelocity =
        Vector3(target.velo.x, velocity.y, target.velo.z) + Correction(target, near ? CorrectionNear : CorrectionMax);
    const Vector3 change = wantedVelocity - velocity;
    Vector3 push = change; // the part of the change that is applied softly after a contact
    if (near)              // only the part towards the player's car, so that the copy can still drive past it
    {
        const Vector3 toward = Normalized(Flat(near->Owner().Position() - Owner().Position()));
        push = toward * std::max(0.f, Dot(change, toward));
    }
    body.SetVelocity(velocity + (change - push) * Smooth + push * std::min(blend, Smooth));
    correctedVelocity = Flat(body.Velocity());
}

// Returns the additional velocity that brings the copy to its target.
Vector3 MultiplayerCarUDPInter::Correction(const FrameData& target, float maxSpeed) const
{
    // The copy's pose, extrapolated with the owner's velocity. Its remaining distance to the target is the error.
    FrameData copy = target;
    copy.pos = Owner().Position(), copy.rot = Owner().Rotation();
    const Vector3 error = Flat(target.pos - Extrapolate(copy, 0).pos);
    const Vector3 correction = error * (CorrectionGain + CorrectionRise * Length(error));
    const float speed = Length(correction);
    return speed > maxSpeed ? correction * (maxSpeed / speed) : correction;
}

void MultiplayerCarUDPInter::FollowRotation(const FrameData& target, float blend)
{
    Vector3 error = ToEuler(target.rot * Inverse(Owner().Rotation())); // degrees
    for (int i = 0; i < 3; ++i)
        error[i] -= error[i] > 180 ? 360 : 0;
    Body& body = *LocalRigidbody();
    const Vector3 angularVelocity = body.AngularVelocity();
    Vector3 newAngularVelocity = angularVelocity + error * (AddTorqueMultipler() * blend);
    newAngularVelocity.y = RotationTuneFunc(newAngularVelocity.y, angularVelocity.y);
    body.SetAngularVelocity(newAngularVelocity);
}

const CarScript* MultiplayerCarUDPInter::OwnCarNearby() const
{
    const CarScript* const own = RoundView::Now().MyCar();
    return own && Distance(own->Owner().Position(), Owner().Position()) < Near ? own : nullptr;
}

Vector3 MultiplayerCarUDPInter::AlongWall(Vector3 way) const
{
    return crossPlaneTime > 0 ? way - crossPlaneNormal * Dot(way, crossPlaneNormal) : way;
}

// ----------------------------------------------------------------------------------------------------------- contacts
// Copies that touch the player's own car follow their owners less strictly. Contacts with other remote cars only have
// this effect if they change the copy's speed abruptly: see OnStep.
static bool IsOwnCar(const Contact& hit)
{
    const MultiplayerAgentCar* const agent = hit.body ? hit.body->Owner().Get<MultiplayerAgentCar>() : nullptr;
    return hit.other.Layer() == Constants::LayerPlayerCars && agent && agent->isMy();
}

void MultiplayerCarUDPInter::OnContactBegan(const Contact& hit)
{
    if (hit.other.Layer() == Constants::LayerPlayerCars && currentState() == NetState::Master)
        MoveCarFromOutside();
    const bool isCar = IsOwnCar(hit);
    const bool isWall = hit.other.Layer() == Constants::LayerWalls && !hit.points.empty();
    if (currentState() != NetState::Slave || (!isCar && !isWall))
        return;
    if (isCar)
        ForgetTarget();
    // Only the first knock stops the synchronisation. Otherwise copies would hardly follow their owners while the
    // player's car pushes them. A wall doesn't stop it, because the original hits the same wall.
    if (isCar && dropSyncTime <= 0)
        Knocked();
    else
        dropSyncTime = std::max(dropSyncTime, HoldTouching * DropSyncTimeMax());
    if (!isWall)
        return;
    UpdateCrossPlane(Owner().Position(), hit.points[0].normal);
}

void MultiplayerCarUDPInter::UpdateCrossPlane(Vector3 point, Vector3 normal)
{
    crossPlanePoint = point;
    crossPlaneNormal = Normalized(normal);
    crossPlaneTime = crossPlaneTImeMax;
    LocalRigidbody()->SetVelocity(AlongWall(LocalRigidbody()->Velocity()));
}

void MultiplayerCarUDPInter::OnContactStays(const Contact& hit)
{
    if (currentState() == NetState::Slave && IsOwnCar(hit))
        dropSyncTime = std::max(dropSyncTime, HoldTouching * DropSyncTimeMax());
}

DESCRIBE(MultiplayerCarUDPInter, MultiplayerAgentCar);
