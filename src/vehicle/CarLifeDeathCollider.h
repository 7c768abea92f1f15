#pragma once
#include "engine/core/Component.h"

class CarScript;
class Collider;

// Gives a car one shape while it lives and another while it is dead.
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
