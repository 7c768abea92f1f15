#pragma once
#include <string>

// A consumable that gives a bonus for one round. Profiles store the enum values.
enum class BoosterType
{
    rewards,
    respawn,
    reload,
    defence
};

struct Booster
{
    BoosterType boosterType = BoosterType::rewards;
    std::string sprite;
    std::string itemName, itemDescription; // keys in the sheet "MainMenu"
    // rewards: a delivery pays `value` times the gold, and a knock-out scores (1 + value) times as much. respawn:
    // seconds saved. reload: fraction by which cooldowns are shortened. defence: damage factor.
    float value = 0;
};
