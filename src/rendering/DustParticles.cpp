#include "rendering/DustParticles.h"

#include "engine/drawing/Particles.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "vehicle/CarRayControll.h"
#include "vehicle/WheelPower.h"

void DustParticles::OnStarted()
{
    for (Particles* cloud : Owner().GetAllBelow<Particles>())
        particles.emplace_back(cloud);
    if (CarRayControll* car = wheel->car())
        car->onLanding.Add(this, &DustParticles::Land);
}

bool DustParticles::Touches() const
{
    return wheel->wasInGround && wheel->trailTag && std::ranges::count(grounds, wheel->trailTag->Owner().Tag());
}

void DustParticles::OnFrame()
{
    constexpr float slowest = 5; // m/s
    const CarRayControll* const car = wheel->car();
    const bool rises = Touches() && car && !car->isDestroyed && Length(car->cachedRigidBody()->Velocity()) > slowest;
    for (const Ref<Particles>& cloud : particles)
        cloud->SetEmission(rises);
}

void DustParticles::Land()
{
    if (Touches())
        for (const Ref<Particles>& cloud : particles)
            cloud->Play();
}

DESCRIBE(DustParticles, Component, wheel, grounds);
