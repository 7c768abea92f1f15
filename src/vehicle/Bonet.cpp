#include "vehicle/Bonet.h"

#include "engine/core/Clock.h"
#include "engine/physics/Body.h"

void Bonet::OnCreated()
{
    Init();
}

void Bonet::Init()
{
    if (!body)
        body = Owner().Root().Get<Body>();
    nowAngle = initPosition;
    SetOn(false); // until it comes loose
}

void Bonet::OnEnabled()
{
    nowAngle = initPosition;
}

void Bonet::OnStep()
{
    if (!body)
        return;
    const float velocity = std::abs(Dot(body->Velocity(), body->Owner().Forward()));
    const float drag = speed * speed * 0.01f * (speed > 0 ? -1 : 1);
    speed += 1 - 2 * nowAngle + drag + (velocity - std::exchange(wasVelocity, velocity)) * 1.25f;
    nowAngle = Clamp01(nowAngle + speed * Clock::Step * 0.1f);
    Owner().SetLocalRotation(FromEuler(maxAngle - (maxAngle - minAngle) * nowAngle, 0, 0));
}

DESCRIBE(Bonet, Component, minAngle, maxAngle, initPosition);
