#pragma once
// Small components for effects and props.
#include "app/Constants.h"
#include "engine/core/Component.h"

class Particles;

class SelfDestroy : public Component
{
public:
    float selfDestroyTime = 3; // seconds

private:
    void OnStarted() override { StartRoutine(Wait()); }
    Routine Wait();
};

class SetSortingLayer : public Component // not used in any scene
{
public:
    SortingLayers layer = SortingLayers::basic;

private:
    void OnStarted() override;
};

// Pauses the particles on this object after a while.
class StopParticles : public Component // not used in any scene
{
public:
    float lifeTime = 0.25f; // seconds

private:
    void OnStarted() override;
    Routine Wait();
    Ref<Particles> particle;
};

class EnableThisParticles : public Component // not used in any scene
{
public:
    std::vector<Ref<Object>> targets;
    void EnableObject(int index) { SetObjectActive(index, true); }
    void DisableObject(int index) { SetObjectActive(index, false); }
    void DisableAll();
    void SetObjectActive(int index, bool active);
};

// Logs what touches this object.
class SurfaceTag : public Component // not used in any scene
{
public:
    std::string myTag; // the object's tag

private:
    void OnStarted() override;
    void OnContactBegan(const Contact& contact) override;
};

class WaterTowerExplosion : public Component // not used in any scene
{
public:
    Ref<Object> explosionPrefab, smokeParticles; // templates
    Ref<Object> center, smokeCenter;
    void Explos();
    void StartParicles();
};
