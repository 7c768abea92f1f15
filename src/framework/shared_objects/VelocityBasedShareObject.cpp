#include "framework/shared_objects/VelocityBasedShareObject.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/physics/Contact.h"
#include "framework/EngineLoop.h"

namespace Vek
{
static constexpr float _correctionGain = 6, _correctionMax = 20; // m/s per metre of error; m/s
static constexpr float _wallHitTime = 0.2f;                      // s
static constexpr float _snapDistanceSquared = 200;               // m²
static constexpr double _longestTargetAge = 1000;                // ms

void CollisionProvider::OnContactBegan(const Contact& contact)
{
    if (_callback)
        _callback(contact);
}

VelocityBasedShareObject::VelocityBasedShareObject(int uid, Object& sceneObject, IsSlaveDelegate isSlave,
                                                   SendInfoDelegate sendInfo, int wallLayer)
    : ShareObject(uid, sceneObject, isSlave, std::move(sendInfo)), _isSlave(std::move(isSlave)), _wallLayer(wallLayer)
{
    _collisions = sceneObject.Add<CollisionProvider>();
    _collisions->AddCollisionEnterCallback([this](const Contact& contact) { OnContact(contact); });
}

VelocityBasedShareObject::~VelocityBasedShareObject()
{
    if (_collisions)
        _collisions->AddCollisionEnterCallback(nullptr);
}

// ---------------------------------------------------------------------------------------------- walls
void VelocityBasedShareObject::OnContact(const Contact& contact)
{
    if (_isSlave() && contact.other.Layer() == _wallLayer && !contact.points.empty())
        HandleWallPlane(GetPosition(), contact.points.front().normal);
}

void VelocityBasedShareObject::HandleWallPlane(Vector3 position, Vector3 normal)
{
    _wallPosition = position;
    _wallNormal = Normalized(normal);
    _wallHitTimer = _wallHitTime;
    if (Body* body = GetBody())
        body->SetVelocity(WallCalibrateVelocity(body->Velocity()));
}

Vector3 VelocityBasedShareObject::WallCalibrateVelocity(Vector3 velocity) const
{
    return _wallHitTimer > 0 ? velocity - _wallNormal * Dot(velocity, _wallNormal) : velocity;
}

Vector3 VelocityBasedShareObject::WallCalibratePosition(Vector3 position) const
{
    const float distance = Dot(position - _wallPosition, _wallNormal);
    return _wallHitTimer > 0 && distance < 0 ? position - _wallNormal * distance : position;
}

void VelocityBasedShareObject::OnUpdate()
{
    _wallHitTimer = std::max(0.f, _wallHitTimer - Clock::FrameTime());
    ShareObject::OnUpdate();
}

// ---------------------------------------------------------------------------------------------- steering
void VelocityBasedShareObject::ApplyInterpolationOrExtrapolation()
{
    Body* body = GetBody();
    if (!body)
        return;
    if (body->IsKinematic()) // a car carries the ball
    {
        ClearBuffer();
        _targetState.reset();
        return;
    }
    if (!_statesBuffer.empty())
    {
        const State newest = _statesBuffer.front();
        ClearBuffer();
        if (!_targetState && LengthSquared(newest.Position - GetPosition()) > _snapDistanceSquared)
        {
            SetPose(newest.Position, newest.Rotation, false);
            body->SetVelocity(newest.Velocity);
            body->SetAngularVelocity(newest.AngularVelocity);
        }
        if (!_targetState || newest.Timestamp > _targetState->Timestamp)
            _targetState = newest;
    }
    const double age = _targetState ? SharedTime() - double(_targetState->Timestamp) : 0;
    if (age > _longestTargetAge)
        _targetState.reset();
    if (!_targetState)
        return;

    State there = *_targetState;
    there.Velocity = WallCalibrateVelocity(there.Velocity);
    there.ExtrapolateViaVelocity(float(age) / 1000);
    Vector3 correction = Flat(WallCalibratePosition(there.Position) - GetPosition()) * _correctionGain;
    if (const float speed = Length(correction); speed > _correctionMax)
        correction *= _correctionMax / speed;
    body->SetVelocity(Vector3(there.Velocity.x, body->Velocity().y, there.Velocity.z) + correction);
}
}
DESCRIBE(Vek::CollisionProvider, Component);
