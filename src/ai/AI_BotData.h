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

// Six bots for one map, weakest first in the table. The first one stands in for the player and never drives.
struct BotLineUp
{
    float botFavoriteSpeedMin = 1; // how hard they drive
    std::vector<AI_BotData> bots;
    static const BotLineUp& Get(int number); // of data/tables/bots.json
};
