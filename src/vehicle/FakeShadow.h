#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

// Keeps a flat shadow on the ground below its object, along the light, also while that flies.
class FakeShadowCaster : public Component
{
public:
    Ref<Object> shadowObject;      // template
    float maxDistance = 4;         // metres along the light; higher up there is none
    std::uint32_t layers = 0b1001; // what it can lie on
    float upPos = 0.3f;            // metres above the ground
    Vector3 shadowScale{1, 1, 1};

    Object* shadow() const { return _shadowTransform.Get(); } // what else belongs on the ground hangs below it

private:
    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void CalculateShadowPos();
    Ref<Object> _shadowTransform;
    Vector3 direction = -Up, _wasPos{0, 0, 0};
};

// Turns a thing that has its shadow painted beside it the way the light falls, once.
class FakeShadowStatic : public Component // placed by nobody
{
public:
    void DoThis();

private:
    void OnStarted() override;
};
