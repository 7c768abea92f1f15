#pragma once
#include "engine/core/Component.h"
#include "profile/ShopItemObj.h"

class PowerUpAbility;

// Places orbs, one after the other.
class ItemRespawner : public Component
{
public:
    struct SpawnItem
    {
        PowerUpType powerUpType = PowerUpType::Fire;
        float probability = 1; // weight
    };
    std::vector<SpawnItem> items;

    void Consumed();        // its orb was taken
    void ReloadRespawner(); // if its orb has gone another way

private:
    void OnStarted() override;
    Routine LifeTime();
    const SpawnItem* Choose() const;
    Ref<PowerUpAbility> thisAliveObject;
};
