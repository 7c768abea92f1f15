#pragma once
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/maths/Maths.h"

class Body;

// Connects its object's body to another one at a point, around which both swing. The two bodies don't collide with each
// other. To change `other` or `anchor` later, switch the joint off and on.
class Joint : public Component
{
public:
    Ref<Body> other;         // null: fixed to the world
    Vector3 anchor{0};       // relative to this object
    float breakForce = 0;    // N; 0 never breaks
    Signal<Joint&> onBroken; // raised after the step; the joint is then destroyed

    float Load() const { return load; } // N, in the last step

private:
    friend class Simulation;
    void OnEnabled() override;
    void OnDisabled() override;
    void Hold();
    void Release();
    struct JointLink* link = nullptr;
    float load = 0;
};
