#include "rendering/EffectParts.h"

#include "engine/core/Templates.h"
#include "engine/drawing/Particles.h"
#include "engine/physics/Contact.h"

Routine SelfDestroy::Wait()
{
    co_yield Seconds(selfDestroyTime);
    Owner().Destroy();
}

void SetSortingLayer::OnStarted()
{
    Visible* const renderer = Owner().Get<Visible>();
    if (!renderer)
        return;
    renderer->sortingOrder = int(layer);
    Owner().Destroy(*this);
}

void StopParticles::OnStarted()
{
    particle = Owner().Get<Particles>();
    StartRoutine(Wait());
}

Routine StopParticles::Wait()
{
    co_yield Seconds(lifeTime);
    if (particle)
        particle->Pause();
}

void EnableThisParticles::DisableAll()
{
    for (std::size_t i = 0; i < targets.size(); ++i)
        DisableObject(int(i));
}

void EnableThisParticles::SetObjectActive(int index, bool active)
{
    if (index < 0)
        LogError("Число должно быть более или равно 0");
    else if (index >= int(targets.size()))
        LogError("Число должно быть из списка");
    else if (const Ref<Object>& target = targets[std::size_t(index)])
        target->SetActive(active);
}

void SurfaceTag::OnStarted()
{
    myTag = Owner().Tag();
}

void SurfaceTag::OnContactBegan(const Contact& contact)
{
    LogInfo(contact.other.Name(), " enter");
}

void WaterTowerExplosion::Explos()
{
    Copy(*explosionPrefab, center->Position(), NoTurn);
}

void WaterTowerExplosion::StartParicles()
{
    Copy(*smokeParticles, smokeCenter->Position(), smokeCenter->Rotation()).Add<SelfDestroy>().selfDestroyTime = 10;
}

DESCRIBE(SelfDestroy, Component, selfDestroyTime);
DESCRIBE(SetSortingLayer, Component, layer);
DESCRIBE(StopParticles, Component, lifeTime);
DESCRIBE(EnableThisParticles, Component, targets, EnableObject, DisableObject, DisableAll);
DESCRIBE(SurfaceTag, Component);
DESCRIBE(WaterTowerExplosion, Component, explosionPrefab, smokeParticles, center, smokeCenter, Explos, StartParicles);
