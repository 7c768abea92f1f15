#pragma once
#include "profile/CampaignSaves.h"

// What a round has paid to the local player. The results screens show it.
struct RoundRewards
{
    struct Pay
    {
        int gold = 0, goldBonus = 0, goldPerks = 0, xp = 0, xpBonus = 0, xpPerks = 0;
        int GoldSum() const { return gold + goldBonus + goldPerks; }
        int XPSum() const { return xp + xpBonus + xpPerks; }
    };
    Pay pay;
    int trophiesGet = 0;               // negative if the player lost some
    int trophiesAtStake = 0;           // what last place costs, as shown in the lobby
    int wonLootBox = -1;               // type of the box that the player's place earned, or -1
    int recivedLootBox = -1;           // type of the received box; -1 also if there was no room for it
    static int BoxForPlace(int place); // place 0 is first; returns the type of the box, or -1
    bool isMVP = false;                // first win on this map while it is a challenge
    bool isCompleteContractAtFinish = false;

    // --- at the start of the round, for comparison
    int rateInStart = 0; // XP
    MapInfoSave onStartSave;
    int _nowStars = 0; // stars at the player's finish; the car drives on and could still complete other tasks
};
