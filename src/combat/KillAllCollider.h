#pragma once
#include "engine/core/Component.h"

class DamagerRootNode;

// Whoever drives into it is dead: at once, or in water after sinking for a moment. With neither flag, defences help.
class KillAllCollider : public Component
{
public:
    bool water = false, deepDeath = false;
    Ref<DamagerRootNode> me; // the car that carries it, which it spares

private:
    void OnTriggerEntered(const Trigger& entry) override;
};
