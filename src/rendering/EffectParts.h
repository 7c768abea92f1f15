#pragma once
// Small things that effects and props carry; data puts them there and calls them.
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

class SetSortingLayer : public Component // placed by nobody
{
public:
    SortingLayers layer = SortingLayers::basic;

private:
    void OnStarted() override;
};

// Freezes the particles beside it where they are.
class StopParticles : public Component // placed by nobody
{
public:
    float lifeTime = 0.25f; // seconds

private:
    void OnStarted() override;
    Routine Wait();
    Ref<Particles> particle;
};

class EnableThisParticles : public Component // placed by nobody
{
public:
    std::vector<Ref<Object>> targets;
    void EnableObject(int index) { SetObjectActive(index, true); }
    void DisableObject(int index) { SetObjectActive(index, false); }
    void DisableAll();
    void SetObjectActive(int index, bool active);
};

// On ground, to see in the log what touches it.
class SurfaceTag : public Component // placed by nobody
{
public:
    std::string myTag; // of its object: the kind of ground

private:
    void OnStarted() override;
    void OnContactBegan(const Contact& contact) override;
};

class WaterTowerExplosion : public Component // placed by nobody
{
public:
    Ref<Object> explosionPrefab, smokeParticles; // templates
    Ref<Object> center, smokeCenter;
    void Explos();
    void StartParicles();
};
