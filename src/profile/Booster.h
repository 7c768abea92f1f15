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
    // Rewards: a factor for deliveries; for knock-outs, this share is added. Respawn: seconds saved. Reload: the
    // fraction by which cooldowns are shortened. Defence: the damage factor.
    float value = 0;
};
