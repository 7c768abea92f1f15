#include "framework/shared_objects/ShareObject.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/physics/Physics.h"
#include "framework/core/Log.h"
#include "framework/core/TimeInfo.h"

#include <algorithm>

namespace Vek
{
static constexpr std::int64_t _maxStateDelay = 250;         // ms; the object isn't moved if the newest state is older
static constexpr std::int64_t _interpolationBackTime = 300; // ms behind the owner
static constexpr float _extrapolationTimeLimit = 2;         // s
static constexpr float _extrapolationDistanceLimit = 4;     // m
static constexpr float _sendPositionThreshold = 0.001f, _sendRotationThreshold = 0.001f;        // m, degrees
static constexpr float _sendVelocityThreshold = 0.001f, _sendAngularVelocityThreshold = 0.001f; // m/s, rad/s
static constexpr float _positionLerpSpeed = 0.05f, _rotationLerpSpeed = 0.05f; // fraction of the way per physics step
static constexpr double _sendRate = 30;                                        // per second
static constexpr std::size_t _maxBufferSize = 30;

// ---------------------------------------------------------------------------------------------- states
State State::Of(const ShareObject& object)
{
    return {object.ObjectUID,     TimeInfo::GlobalTimestamp(), object.GetPosition(),
            object.GetRotation(), object.GetLinearVelocity(),  object.GetAngularVelocity()};
}

State State::Lerp(const State& start, const State& end, float t)
{
    State state = end;
    state.Position = ::Lerp(start.Position, end.Position, t);
    state.Rotation = Blend(start.Rotation, end.Rotation, t);
    state.Velocity = ::Lerp(start.Velocity, end.Velocity, t);
    state.AngularVelocity = ::Lerp(start.AngularVelocity, end.AngularVelocity, t);
    return state;
}

void State::ExtrapolateViaVelocity(float seconds)
{
    const Quaternion turn = Turn(AngularVelocity.y * seconds * ToDegrees, Up);
    Rotation = turn * Rotation;
    Position += turn * (Velocity * seconds);
}

// ---------------------------------------------------------------------------------------------- object
ShareObject::ShareObject(int uid, Object& sceneObject, IsSlaveDelegate isSlave, SendInfoDelegate sendInfo)
    : ObjectUID(uid), _sceneObject(sceneObject), _isSlaveCallback(std::move(isSlave)),
      _sendInfoCallback(std::move(sendInfo))
{
}

void ShareObject::Start()
{
    const auto whileItLasts = [this](void (ShareObject::*update)())
    {
        return [this, update]
        {
            if (_sceneObject) // may have been destroyed without a call of Stop()
                (this->*update)();
        };
    };
    _updateTiming = TimingUpdate(whileItLasts(&ShareObject::OnUpdate));
    _fixedTiming = TimingFixedUpdate(whileItLasts(&ShareObject::OnFixedUpdate));
}

void ShareObject::Stop()
{
    _updateTiming.Stop();
    _fixedTiming.Stop();
}

Body* ShareObject::GetBody() const
{
    if (!_body)
        _body = _sceneObject->Get<Body>();
    return _body.Get();
}

Vector3 ShareObject::GetLinearVelocity() const
{
    const Body* body = GetBody();
    return body ? body->Velocity() : Vector3(0);
}

Vector3 ShareObject::GetAngularVelocity() const
{
    const Body* body = GetBody();
    return body ? body->AngularVelocity() : Vector3(0);
}

void ShareObject::SetPose(Vector3 position, const Quaternion& rotation, bool isTeleporting)
{
    Body* body = GetBody();
    if (body && body->IsKinematic() && !isTeleporting)
        body->MoveTo(position, rotation);
    else
        _sceneObject->SetPose(position, rotation); // a dynamic body keeps its velocity
}

void ShareObject::Teleport(std::int64_t ownerTimestamp, Vector3 position, const Quaternion& rotation)
{
    _lastTeleportOwnerTime = ownerTimestamp;
    SetPose(position, rotation, true);
    ClearBuffer();
    StopLerping();
}

// ---------------------------------------------------------------------------------------------- sending
bool ShareObject::ShouldSendPosition() const
{
    return Distance(GetPosition(), _lastSent.Position) > _sendPositionThreshold;
}

bool ShareObject::ShouldSendRotation() const
{
    // Uses atan2 because acos is too inaccurate for small angles: an object at rest would keep sending its state.
    const Quaternion turn = Inverse(_lastSent.Rotation) * GetRotation();
    const float half = std::atan2(Length(Vector3(turn.x, turn.y, turn.z)), std::abs(turn.w));
    return 2 * half * ToDegrees > _sendRotationThreshold;
}

bool ShareObject::ShouldSendVelocity() const
{
    return Distance(GetLinearVelocity(), _lastSent.Velocity) > _sendVelocityThreshold;
}

bool ShareObject::ShouldSendAngularVelocity() const
{
    return Distance(GetAngularVelocity(), _lastSent.AngularVelocity) > _sendAngularVelocityThreshold;
}

double ShareObject::GetNetworkSendInterval()
{
    return 1 / _sendRate;
}

void ShareObject::OnUpdate()
{
    const double now = TimeInfo::RealSeconds();
    if (now - _lastTimeStateWasSent < GetNetworkSendInterval())
        return;
    if (!ShouldSendPosition() && !ShouldSendRotation() && !ShouldSendVelocity() && !ShouldSendAngularVelocity())
        return;
    _lastTimeStateWasSent = now;
    _lastSent = State::Of(*this);
    _sendInfoCallback(_lastSent);
}

// ---------------------------------------------------------------------------------------------- receiving
void ShareObject::OnStateRecieved(const State& state)
{
    if (!_isSlaveCallback())
        return;
    AdjustOwnerTime(state.Timestamp);
    if (state.Timestamp <= _lastTeleportOwnerTime)
        return;
    RestartLerping();
    AddState(state);
}

void ShareObject::AddState(const State& state)
{
    if (!_statesBuffer.empty() && state.Timestamp < _statesBuffer.front().Timestamp)
    {
        Log::Error("Received state out of order for: " + _sceneObject->Name());
        return;
    }
    _statesBuffer.push_front(state);
    if (_statesBuffer.size() > _maxBufferSize)
        _statesBuffer.pop_back();
}

std::int64_t ShareObject::ApproximateNetworkTimeOnOwner() const
{
    return _mastersTimestamp + std::int64_t((TimeInfo::RealSeconds() - _lastTimeOwnerTimeWasSet) * 1000);
}

void ShareObject::AdjustOwnerTime(std::int64_t milliseconds)
{
    _mastersTimestamp = milliseconds;
    _lastTimeOwnerTimeWasSet = TimeInfo::RealSeconds();
}

void ShareObject::Suspend(float seconds)
{
    _synchronizationSuspendTimeEnd = Clock::Now() + seconds;
}

// ---------------------------------------------------------------------------------------------- smoothing
void ShareObject::OnFixedUpdate()
{
    if (_isSlaveCallback() && Clock::Now() > _synchronizationSuspendTimeEnd)
        ApplyInterpolationOrExtrapolation();
}

void ShareObject::ApplyInterpolationOrExtrapolation()
{
    if (_statesBuffer.empty() ||
        std::abs(_statesBuffer.front().Timestamp - TimeInfo::GlobalTimestamp()) > _maxStateDelay)
        return;

    const std::int64_t time = ApproximateNetworkTimeOnOwner() - _interpolationBackTime;
    State target;
    bool isUsable = true;
    if (_flagDontLerp && !_flagSkipLerp)
        target = State::Of(*this);
    else if (_statesBuffer.front().Timestamp > time)
        target = InterpolateAt(time);
    else
        isUsable = ExtrapolateTo(time, target);

    const bool isImmediate = _flagSkipLerp || _flagDontLerp;
    const float share = isImmediate ? 1 : _positionLerpSpeed, turnShare = isImmediate ? 1 : _rotationLerpSpeed;
    if (_flagSkipLerp)
        _flagSkipLerp = _flagDontLerp = false;
    else if (_flagDontLerp)
        ClearBuffer();

    Body* body = GetBody();
    if (body && !isUsable)
    {
        body->SetVelocity(Vector3(0));
        body->SetAngularVelocity(Vector3(0));
        return;
    }
    if (body && !body->IsKinematic())
    {
        body->SetVelocity(Lerp(body->Velocity(), target.Velocity, share));
        body->SetAngularVelocity(Lerp(body->AngularVelocity(), target.AngularVelocity, turnShare));
    }
    SetPose(Lerp(GetPosition(), target.Position, share), Blend(GetRotation(), target.Rotation, turnShare), false);
}

State ShareObject::InterpolateAt(std::int64_t time) const
{
    auto older = std::find_if(_statesBuffer.begin(), _statesBuffer.end(),
                              [time](const State& state) { return state.Timestamp <= time; });
    if (older == _statesBuffer.end())
        --older;
    const State& newer = older == _statesBuffer.begin() ? *older : *std::prev(older);
    const std::int64_t span = newer.Timestamp - older->Timestamp; // can be 0
    return State::Lerp(*older, newer, span > 0 ? float(time - older->Timestamp) / float(span) : 0);
}

bool ShareObject::ExtrapolateTo(std::int64_t time, State& state) const
{
    state = _statesBuffer.front();
    const float length = float(time - state.Timestamp) / 1000;
    Log::Info(Join("extrapolationLength = ", length));
    const Body* body = GetBody();
    if (Length(state.Velocity) < 0.001f || !body || body->IsKinematic() || length <= 0)
        return true;

    const Vector3 start = state.Position;
    for (float simulated = 0; simulated < length; simulated += Clock::Step)
    {
        if (simulated > _extrapolationTimeLimit)
        {
            Log::Info(Join("simulatedTime ", simulated));
            return false;
        }
        const float step = std::min(Clock::Step, length - simulated);
        state.Position += state.Velocity * step;
        if (body->HasGravity())
            state.Velocity += Physics::Gravity * step;
        state.Velocity -= state.Velocity * step * body->drag;
        const float turning = Length(state.AngularVelocity);
        if (turning > 0)
            state.Rotation = Turn(turning * step * ToDegrees, state.AngularVelocity / turning) * state.Rotation;
        const float distance = Distance(state.Position, start);
        if (distance >= _extrapolationDistanceLimit)
        {
            Log::Info(Join("Distance ", distance));
            return false;
        }
    }
    return true;
}
}
