#pragma once
#include "engine/core/Component.h"

class Body;
class Model;
class Particles;

// Burnt wreck that replaces a destroyed car; hidden while the car is alive. In races and hunts, it blocks other
// cars for a moment. Then it burns and dissolves. When the car respawns, the wreck stays behind.
class Wrek : public Component
{
public:
    Ref<Object> deathCarCollider;
    Ref<Model> localRenderer;
    Ref<Object> parent;                      // the car
    Ref<Particles> particles, burnParticles; // smoke, then fire; optional

    void WrekOn();
    void WrekOff();
    void WrekDetach();
    void WaterDragStart();

    enum class RigidbodySet
    {
        alive,
        dead,
        water
    };
    void SetRigidbodyParams(RigidbodySet kind);

private:
    void OnCreated() override;
    void Detach(bool away);
    void SetLayer(int layer);
    Routine LifeTime();
    Routine ReserDrag();
    Ref<Body> parentRigidbody;
};
