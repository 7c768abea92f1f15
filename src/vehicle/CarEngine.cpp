#include "vehicle/CarEngine.h"

#include "engine/core/Clock.h"
#include "engine/physics/Body.h"
#include "vehicle/CarScript.h"

void CarEngine::OnCreated()
{
    car = Owner().Get<CarScript>();
}

void CarEngine::OnFrame()
{
    const Body* body = car ? car->cachedRigidBody() : nullptr;
    if (!body)
        return Owner().Destroy(*this);
    const float wanted = isPressBack ? -1.f : isPressGas ? 1.f : 0.f;
    engineTorque = MoveTowards(engineTorque, wanted, Clock::FrameTime() * engineTorqueAcc);
    isBackRiding = Dot(Owner().Forward(), body->Velocity()) < 0;
}

DESCRIBE(CarEngine, Component, engineTorqueAcc);
