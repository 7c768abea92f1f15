#pragma once
#include <string>

// Bonuses for one round, owned in counted units.
enum class BoosterType // stored in profiles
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
    float value = 0; // a factor for rewards and defence, seconds for respawn, a share of every cooldown for reload
};
