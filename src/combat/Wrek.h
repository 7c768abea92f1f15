#pragma once
#include "engine/core/Component.h"

class Body;
class Model;
class Particles;

// The burnt car that is seen when one dies: hidden on it while it lives, in the way of others for a moment, then it
// burns and dissolves. A car that comes back leaves it where it lies.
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
    void WaterDragStart(); // the car sinks

    enum class RigidbodySet // how the car's body moves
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
