#pragma once
#include "engine/core/Component.h"
#include "profile/ShopItemObj.h"

class PowerUpAbility;

// Spawns power-up orbs at its position, one at a time.
class ItemRespawner : public Component
{
public:
    struct SpawnItem
    {
        PowerUpType powerUpType = PowerUpType::Fire;
        float probability = 1; // relative weight
    };
    std::vector<SpawnItem> items;

    void Consumed();
    void ReloadRespawner(); // if its orb is gone, spawns another after the usual delay; not in lessons

private:
    void OnStarted() override;
    Routine LifeTime();
    const SpawnItem* Choose() const;
    Ref<PowerUpAbility> thisAliveObject;
};
