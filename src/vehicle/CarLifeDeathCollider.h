#pragma once
#include "engine/core/Component.h"

class CarScript;
class Collider;

// Switches between two colliders: one while the car is alive, one while it is a wreck.
class CarLifeDeathCollider : public Component
{
public:
    Ref<Collider> onLive, onDeath;
    void SetCar(CarScript& car);

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void Listen();
    void StopListening();
    void Apply(bool alive);
    Ref<CarScript> targetCar;
};
