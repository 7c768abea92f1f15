#include "rendering/TrailManagerVer.h"

#include "engine/drawing/Trail.h"
#include "engine/physics/Body.h"
#include "rendering/TailsManager.h"
#include "vehicle/CarRayControll.h"
#include "vehicle/WheelPower.h"

void TrailManagerVer::OnStarted()
{
    myWheel = Owner().Get<WheelPower>();
    if (TailsManager::IsFor(*myWheel->car()))
        SetOn(false);
}

bool TrailManagerVer::Slides() const
{
    constexpr float slide = 40, drift = 5; // degrees between where it looks and where it goes
    constexpr float slowest = 1;           // m/s: a car that stands trembles in any direction
    const CarScript& car = *myWheel->car();
    const Vector3 velocity = myWheel->carRigidBody()->Velocity();
    const float angle = AngleBetween(velocity, car.Owner().Forward() * (car.isBackRiding() ? -1.f : 1.f));
    return myWheel->wasInGround && Length(velocity) > slowest && (angle > slide || (car.isDrift() && angle > drift));
}

void TrailManagerVer::OnStep()
{
    const bool slides = Slides();
    if (slides)
        myWheel->LayOnGround(trailsPrefab->Owner());
    if (trailsPrefab->emits == slides)
        return;
    trailsPrefab->Cut();
    trailsPrefab->SetEmission(slides);
}

DESCRIBE(TrailManagerVer, Component, trailsPrefab);
