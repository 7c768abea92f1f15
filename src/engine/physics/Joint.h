#pragma once
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/maths/Maths.h"

class Body;

// Holds its object's body to another one at a point, around which both swing. Its values count when it is switched on.
class Joint : public Component
{
public:
    Ref<Body> other;         // none: the world itself
    Vector3 anchor{0};       // on this object
    float breakForce = 0;    // N; 0 holds for ever
    bool touching = false;   // the two bodies meet, instead of passing through each other
    Signal<Joint&> onBroken; // told after the step; the joint then leaves its object

    float Load() const { return load; } // N, in the last step

private:
    friend class Simulation;
    void OnEnabled() override;
    void OnDisabled() override;
    void Hold();
    void Release();
    struct JointLink* link = nullptr; // the simulation's own
    float load = 0;
};
