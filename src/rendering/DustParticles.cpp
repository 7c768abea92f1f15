#include "rendering/DustParticles.h"

#include "engine/drawing/Particles.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "vehicle/CarRayControll.h"
#include "vehicle/WheelPower.h"

void DustParticles::OnStarted()
{
    particles = Owner().Get<Particles>();
}

void DustParticles::OnFrame()
{
    constexpr float slowest = 5; // m/s
    const CarRayControll* const car = wheel->car();
    const bool touches = wheel->wasInGround && wheel->trailTag && wheel->trailTag->Owner().Tag() == "DustTerrain";
    particles->SetEmission(touches && car && !car->isDestroyed && Length(car->cachedRigidBody()->Velocity()) > slowest);
}

DESCRIBE(DustParticles, Component, wheel);
