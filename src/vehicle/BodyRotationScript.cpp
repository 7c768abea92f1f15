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
    Vector3 change = velocity - std::exchange(wasVelocity, velocity); // of one step
    if (LengthSquared(change) > 1)
        change = Normalized(change);
    if (!isEnable)
    {
        wasEnabled = false;
        return;
    }
    if (!std::exchange(wasEnabled, true))
        DropRoll();
    const Vector3 own = Inverse(Owner().Rotation()) * change;
    const Quaternion wanted = FromEuler(-own.z * maxAngles.y, 0, own.x * maxAngles.x);
    Owner().SetLocalRotation(Blend(Owner().LocalRotation(), wanted, 5 * Clock::Step));
}

DESCRIBE(BodyRotationScript, Component, maxAngles);
