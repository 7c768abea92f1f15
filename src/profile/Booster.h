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
    // For rewards: the factor for deliveries, or the fraction added for knock-outs. For respawn: the seconds saved. For
    // reload: the fraction by which cooldowns are shortened. For defence: the damage factor.
    float value = 0;
};
