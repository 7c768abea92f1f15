#pragma once
#include "profile/Inventory.h"

// Who a bot is and what it brings to a round.
struct AI_BotData
{
    std::string botName = "botName";
    Inventory::OwnedCar carProfile;                       // with its loadout
    int weaponSkill = 0, dropSkill = 0, supportSkill = 0; // its power-ups, by index in the catalogue
    int LVLweaponSkill = 0, LVLdropSkill = 0, LVLsupportSkill = 0;
    int looseCount = 0; // rounds that it finished last
};
