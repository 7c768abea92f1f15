#include "rendering/TailsManager.h"

#include "app/Screens.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Particles.h"
#include "engine/drawing/Trail.h"
#include "engine/physics/Collider.h"
#include "engine/sound/AudioSource.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"
#include "vehicle/WheelPower.h"

// --- one type of ground

void Tail::InitForCar(const CarScript& car)
{
    for (const Ref<WheelPower>& wheel : car.Wheels)
    {
        if (wheel->isForwardWheel)
            continue;
        const auto mount = [&](const Ref<Object>& model) -> Object*
        {
            if (!model)
                return nullptr;
            Object& copy = Copy(*model, &wheel->Owner());
            copy.SetLocalPosition({0, -0.9f * WheelPower::wheelRadius(), 0});
            return &copy;
        };
        if (const Object* mark = mount(trailPrefab))
            if (Trail* trail = mark->Get<Trail>())
                trails.push_back({trail, wheel});
        if (Object* dust = mount(particlesPrefab))
            for (Particles* cloud : dust->GetAllBelow<Particles>())
                particles.emplace_back(cloud);
    }
    audioSource = Owner().Get<AudioSource>();
    if (audioSource)
        audioSource->volume = 0;
    StopDust();
    StopTrail();
}

void Tail::SetCurrentTailTag(const Collider* surface, bool isNeedToShow, bool isCarMove)
{
    const bool isCarM = surface && isCarMove && surface->Owner().Tag() == tagName;
    isCarM && (isNeedToShow || isTrailsAlways) ? StartTrail() : StopTrail();
    isCarM && (isNeedToShow || isAudioAlways) ? StartAudio() : StopAudio();
    isCarM && (isNeedToShow || isParticlesAlways) ? StartDust() : StopDust();
}

void Tail::StartTrail()
{
    for (const auto& [trail, wheel] : trails)
    {
        wheel->LayOnGround(trail->Owner());
        if (trail->emits)
            continue;
        trail->Cut();
        trail->SetEmission(true);
    }
}

void Tail::StopTrail()
{
    for (const auto& [trail, wheel] : trails)
        if (trail->emits)
        {
            trail->SetEmission(false);
            trail->Cut();
        }
}

void Tail::StartDust()
{
    for (const Ref<Particles>& cloud : particles)
        cloud->SetEmission(true);
}

void Tail::StopDust()
{
    for (const Ref<Particles>& cloud : particles)
        cloud->SetEmission(false);
}

void Tail::StartAudio()
{
    FadeTo(0.5f);
}

void Tail::StopAudio()
{
    FadeTo(0);
}

void Tail::FadeTo(float volume)
{
    target = volume;
    if (audioSource && audioSource->volume != target && !soundVolRount.IsRunning())
        soundVolRount = StartRoutine(Fade());
}

Routine Tail::Fade()
{
    if (target > 0 && !audioSource->IsPlaying() && !audioClips.empty())
    {
        audioSource->clip = audioClips[std::size_t(Dice::Int(0, int(audioClips.size())))];
        audioSource->Play();
    }
    while (audioSource->volume != target)
    {
        audioSource->volume = MoveTowards(audioSource->volume, target, Clock::FrameTime() * volumeChangeSpeed);
        co_yield NextFrame();
    }
    if (target <= 0)
        audioSource->Stop();
}

// --- all types of ground

bool TailsManager::IsFor(const CarScript& car)
{
    const RoundView& round = RoundView::Now();
    return !round.IsRound() || round.MyCar() == &car;
}

void TailsManager::OnStarted()
{
    if (Screens::IsGarageShown())
        return Owner().Destroy();
    car = Owner().Root().Get<CarScript>();
    if (!car)
    {
        LogError("TailsManager must be inside CarScript. Selfdestroy.");
        return SetOn(false);
    }
    car->onRespawn.Add(this, &TailsManager::CropTrails);
    if (!IsFor(*car))
        return Owner().Destroy();
    for (const Ref<WheelPower>& one : car->Wheels)
        if (!one->isForwardWheel)
            wheel = one;
    if (!wheel)
    {
        LogError("Back Wheel not found!");
        return SetOn(false);
    }
    for (Object* child : Owner().Children())
        if (Tail* tail = child->Get<Tail>(); tail && tail->IsRunning())
        {
            tail->InitForCar(*car);
            myTails.emplace_back(tail);
        }
}

void TailsManager::OnFrame()
{
    const Collider* surface = !car->isDestroyed && wheel->wasInGround ? wheel->trailTag.Get() : nullptr;
    const float speed = car->relativeSpeed();
    const bool isGasOver = speed < 0.5f && car->isAcceleration(); // wheelspin
    for (const Ref<Tail>& tail : myTails)
        tail->SetCurrentTailTag(surface, car->isDrift() || isGasOver, isGasOver || speed > 0.5f);
}

void TailsManager::CropTrails(CarScript&)
{
    for (const Ref<Tail>& tail : myTails)
        tail->SetCurrentTailTag(nullptr, false, false);
}

DESCRIBE(Tail, Component, tagName, audioClips, trailPrefab, particlesPrefab, isParticlesAlways, isTrailsAlways,
         isAudioAlways, volumeChangeSpeed);
DESCRIBE(TailsManager, Component);
