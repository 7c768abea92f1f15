#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

// Projects a flat shadow along the light onto the ground below the object.
class FakeShadowCaster : public Component
{
public:
    Ref<Object> shadowObject;      // template
    float maxDistance = 4;         // metres along the light; no shadow if the ground is further away
    std::uint32_t layers = 0b1001; // layers that receive the shadow
    float upPos = 0.3f;            // metres above the ground
    Vector3 shadowScale{1, 1, 1};

    Object* shadow() const { return _shadowTransform.Get(); } // can be the parent of other flat objects on the ground

private:
    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void CalculateShadowPos();
    Ref<Object> _shadowTransform;
    Vector3 direction = -Up, _wasPos{0, 0, 0};
};
