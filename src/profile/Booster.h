#pragma once
#include <string>

// A consumable that gives a bonus for one round. The values are stored in profiles.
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
    // Rewards and defence: a factor. Respawn: seconds. Reload: the fraction of every cooldown.
    float value = 0;
};
