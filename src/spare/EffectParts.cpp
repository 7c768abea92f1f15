#include "spare/EffectParts.h"

#include "combat/ObjectCache.h"
#include "engine/app/Screen.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/drawing/Model.h"
#include "engine/drawing/Particles.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "engine/sound/AudioSource.h"
#include "rendering/SelfDestroy.h"
#include "round/RoundView.h"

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

void QualityChanger::OnCreated()
{
    const bool low = Constants::instance().isLowWuality;
    for (const Ref<Model>& each : renderers)
        if (each)
            each->SetSharedMaterial(Material::Find(low ? lowQualityMaterial : highQualityMaterial));
        else
            LogError("QualityChanger miss renderer (", Owner().Name(), ")");
}

void MaterialSetter::OnStarted()
{
    const Vector3 from = -ligtVector->Forward();
    if (const Model* model = Owner().Get<Model>(); model && model->SharedMaterial())
        model->SharedMaterial()->Set(shaderVariableName, Vector4(from, 1));
}

Routine InfoToReflMaterial::Tell()
{
    const Vector3 middle = boundingBox->Position(), half = boundingBox->LocalScale() / 2.f;
    while (!Owner().Get<Model>()->SharedMaterial())
        co_yield EndOfFrame();
    Material& material = *Owner().Get<Model>()->SharedMaterial();
    material.Set("_BBoxMin", Vector4(middle - half, 0));
    material.Set("_BBoxMax", Vector4(middle + half, 0));
    material.Set("_EnviCubeMapPos", Vector4(middle, 0));
}

void FullScreenSprite::OnEnabled()
{
    if (sr)
        return;
    constexpr float cameraHeight = 10; // metres that the camera shows from bottom to top
    sr = Owner().Get<Model>();
    const float width = sr ? sr->WorldBounds().Size().x : 0;
    if (width > 0)
        Owner().SetLocalScale(Vector3(float(Screen::width) / float(Screen::height) * cameraHeight / width));
    Owner().Destroy(*this);
}

void FakeShadowStatic::OnStarted()
{
    DoThis();
    Owner().Destroy(*this);
}

void FakeShadowStatic::DoThis()
{
    const Vector3 light = RoundView::GetFakeShadowVector();
    const bool fallsStraight = Length(Flat(light)) < 1e-4f;
    Owner().SetRotation(Turn(fallsStraight ? 0 : Heading(light), Up));
}

void CameraShaker::OnEnabled()
{
    Shake(Owner().Position(), isPriority);
}

void CameraShaker::Shake(Vector3 position, bool isPriority)
{
    RoundView::ShackeCamera(position, isPriority);
}

void RandomAudioEffect::OCShow()
{
    if (AudioSource* sound = Owner().Get<AudioSource>(); sound && !clips.empty())
        sound->clip = clips[std::size_t(Dice::Int(0, int(clips.size())))];
    SimpleCachedObject::OCShow();
}

void RandomAudioEffect::OnEnabled()
{
    if (AudioSource* sound = Owner().Get<AudioSource>(); sound && isPlayOnEnable)
        sound->Play();
}

void TrasEater::OnTriggerEntered(const Trigger& entry)
{
    entry.other->Owner().Destroy();
}

void SimpleNetCachedObject::OCShow()
{
    Owner().SetActive(true);
}

void SimpleNetCachedObject::OCHide()
{
    LogInfo("SimpleNetObject OCHide");
    _autohideTime = -1;
    Owner().SetActive(false);
    Owner().SetParent(&ObjectCache::instance().Owner());
}

void SimpleNetCachedObject::OnFrame()
{
    if (_autohideTime >= 0 && (_autohideTime -= Clock::FrameTime() * Clock::Scale()) <= 0)
        OCHide();
}

DESCRIBE(SetSortingLayer, Component, layer);
DESCRIBE(StopParticles, Component, lifeTime);
DESCRIBE(EnableThisParticles, Component, targets, EnableObject, DisableObject, DisableAll);
DESCRIBE(SurfaceTag, Component);
DESCRIBE(WaterTowerExplosion, Component, explosionPrefab, smokeParticles, center, smokeCenter, Explos, StartParicles);
DESCRIBE(QualityChanger, Component, renderers, lowQualityMaterial, highQualityMaterial);
DESCRIBE(MaterialSetter, Component, ligtVector, shaderVariableName);
DESCRIBE(InfoToReflMaterial, Component, boundingBox);
DESCRIBE(FullScreenSprite, Component, sr);
DESCRIBE(FakeShadowStatic, Component);
DESCRIBE(CameraShaker, Component, isPriority);
DESCRIBE(RandomAudioEffect, SimpleCachedObject, clips, isPlayOnEnable);
DESCRIBE(TrasEater, Component);
DESCRIBE(SimpleNetCachedObject, ObjectCacheItem);
DESCRIBE(DamagerRootNodeSoftUndestracted, DamagerRootNode);
