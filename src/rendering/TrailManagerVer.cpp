#include "rendering/TrailManagerVer.h"

#include "engine/drawing/Trail.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/sound/AudioSource.h"
#include "profile/Library.h"
#include "rendering/TailsManager.h"
#include "rendering/TrailSoundManager.h"
#include "vehicle/CarRayControll.h"
#include "vehicle/CarServices.h"
#include "vehicle/WheelPower.h"

void TrailManagerVer::OnStarted()
{
    myWheel = Owner().Get<WheelPower>();
    if (const CarScript* car = myWheel->car(); !car || TailsManager::IsFor(*car)) // the player's car, or no round
        return SetOn(false);
    if (!source)
        return;
    sound = TrailSoundManager::Instal(source.Get());
    sound->loudest = 0.4f; // quieter than the player's car
}

bool TrailManagerVer::Slides() const
{
    constexpr float slide = 40, drift = 5; // degrees between orientation and movement
    constexpr float slowest = 1;           // m/s; a standing car has no direction of movement
    const CarScript& car = *myWheel->car();
    if (car.isDestroyed) // the wheels have come off
        return false;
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
    if (sound)
        Sound(slides);
}

void TrailManagerVer::Sound(bool slides)
{
    const std::vector<const TrailPreset*>* presets = CarServices::TrailPresets();
    if (!slides || !presets)
        return sound->Stop();
    const auto found = std::ranges::find(*presets, myWheel->trailTag->Owner().Tag(), &TrailPreset::tag);
    sound->Play(found == presets->end() ? nullptr : *found);
}

DESCRIBE(TrailManagerVer, Component, trailsPrefab, source);
