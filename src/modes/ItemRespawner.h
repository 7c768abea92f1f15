#pragma once
#include "engine/core/Component.h"
#include "profile/ShopItemObj.h"

// A place where orbs for power-ups appear, one after another. The orb lies below it, and tells it when it was taken.
class ItemRespawner : public Component
{
public:
    struct SpawnItem
    {
        PowerUpType powerUpType = PowerUpType::Fire;
        float probability = 1; // against the others
    };
    std::vector<SpawnItem> items;
    void Consumed(); // the next one follows

private:
    void OnStarted() override;
    Routine LifeTime();
    const SpawnItem& Choose() const;
};
