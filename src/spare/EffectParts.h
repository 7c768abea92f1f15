#pragma once
// Small components for effects and props.
#include "app/Constants.h"
#include "combat/DamagerRootNode.h"
#include "combat/ObjectCacheItem.h"

class Model;
class Particles;

class SetSortingLayer : public Component
{
public:
    SortingLayers layer = SortingLayers::basic;

private:
    void OnStarted() override;
};

// Pauses the particles on this object after a while.
class StopParticles : public Component
{
public:
    float lifeTime = 0.25f; // seconds

private:
    void OnStarted() override;
    Routine Wait();
    Ref<Particles> particle;
};

class EnableThisParticles : public Component
{
public:
    std::vector<Ref<Object>> targets;
    void EnableObject(int index) { SetObjectActive(index, true); }
    void DisableObject(int index) { SetObjectActive(index, false); }
    void DisableAll();
    void SetObjectActive(int index, bool active);
};

// Logs what touches this object.
class SurfaceTag : public Component
{
public:
    std::string myTag; // the object's tag

private:
    void OnStarted() override;
    void OnContactBegan(const Contact& contact) override;
};

class WaterTowerExplosion : public Component
{
public:
    Ref<Object> explosionPrefab, smokeParticles; // templates
    Ref<Object> center, smokeCenter;
    void Explos();
    void StartParicles();
};

// Gives models a simpler material at low quality.
class QualityChanger : public Component
{
public:
    std::vector<Ref<Model>> renderers;
    std::string lowQualityMaterial, highQualityMaterial;

private:
    void OnCreated() override;
};

// Passes the direction to the light to the material on the same object.
class MaterialSetter : public Component
{
public:
    Ref<Object> ligtVector;
    std::string shaderVariableName;

private:
    void OnStarted() override;
};

// Passes the bounds of the reflected surroundings to the material on the same object.
class InfoToReflMaterial : public Component
{
public:
    Ref<Object> boundingBox;

private:
    void OnStarted() override { StartRoutine(Tell()); }
    Routine Tell();
};

// Scales a flat model to the width of the screen, once, for a camera that shows 10 m from top to bottom.
class FullScreenSprite : public Component
{
public:
    Ref<Model> sr; // if this is set in advance, the size stays as it is

private:
    void OnEnabled() override;
};

// Turns an object that has a painted shadow to match the light, once.
class FakeShadowStatic : public Component
{
public:
    void DoThis();

private:
    void OnStarted() override;
};

// Shakes the camera when enabled, unless the car that the camera follows is far away.
class CameraShaker : public Component
{
public:
    bool isPriority = false;
    static void Shake(Vector3 position, bool isPriority = false);

private:
    void OnEnabled() override;
};

class RandomAudioEffect : public SimpleCachedObject
{
public:
    std::vector<std::string> clips;
    bool isPlayOnEnable = false;
    void OCShow() override;

private:
    void OnEnabled() override;
};

// Destroys every object that enters its trigger.
class TrasEater : public Component
{
    void OnTriggerEntered(const Trigger& entry) override;
};

// Effect without sound. It counts down its remaining time in OnFrame, so deactivating the object pauses the countdown.
class SimpleNetCachedObject : public ObjectCacheItem
{
public:
    void OCBorn() override { OCHide(); }
    void OCShow() override;
    void OCHide() override;
    void SetAutohideTime(float seconds) override { _autohideTime = seconds; }

private:
    void OnFrame() override;
    float _autohideTime = -1; // seconds left; negative: stays visible
};

// Soft object with health that only weapons can damage. Collisions with it don't damage cars.
class DamagerRootNodeSoftUndestracted : public DamagerRootNode
{
public:
    float RamDamage() override { return 0; }

private:
    bool CheckCollisionAvaible(const Contact&) override { return false; }
};
