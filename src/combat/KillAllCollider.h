#pragma once
#include "engine/core/Component.h"

class DamagerRootNode;

// Kills cars that enter: at once with `deepDeath`, or after sinking for a moment with `water`. With neither flag,
// invulnerable cars survive. Only affects the cars that Mode::GetRacers returns: in deliveries, the player's.
class KillAllCollider : public Component
{
public:
    bool water = false, deepDeath = false;
    Ref<DamagerRootNode> me; // not set in any scene; the car that carries this collider, which spares it

private:
    void OnTriggerEntered(const Trigger& entry) override;
};
