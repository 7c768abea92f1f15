#include "vehicle/BodyRotationScript.h"

#include "engine/core/Clock.h"
#include "engine/physics/Body.h"

void BodyRotationScript::OnStarted()
{
    body = Owner().GetAbove<Body>();
}

void BodyRotationScript::DropRoll()
{
    Owner().SetLocalRotation(NoTurn);
}

void BodyRotationScript::OnStep()
{
    const Vector3 velocity = body->Velocity();
    Vector3 acceleration = velocity - std::exchange(wasVelocity, velocity); // m/s per step
    if (LengthSquared(acceleration) > 1)
        acceleration = Normalized(acceleration);
    if (!isEnable)
    {
        wasEnabled = false;
        return;
    }
    if (!std::exchange(wasEnabled, true))
        DropRoll();
    const Vector3 relativAcceleration = Inverse(Owner().Rotation()) * acceleration;
    const Quaternion wanted = FromEuler(-relativAcceleration.z * maxAngles.y, 0, relativAcceleration.x * maxAngles.x);
    Owner().SetLocalRotation(Blend(Owner().LocalRotation(), wanted, 5 * Clock::Step));
}

DESCRIBE(BodyRotationScript, Component, maxAngles);
