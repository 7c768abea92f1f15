#pragma once
#include "profile/LootDropData.h"

// The rewards behind the three wrecks of a junk yard deal: parts of a car, coins, and boosters of all types but one.
class DumbController
{
public:
    void OpenDumb();    // starts a new deal
    bool TryOpenNext(); // reveals a random reward; returns false if none is left
    void GetAd() { TryOpenNext(); }
    void GetCrystals() { TryOpenNext(); }
    const std::vector<LootCard>& cards() const { return listOfScraps; }
    int cardsCount() const { return int(lootTriple.size()); } // rewards not revealed yet

private:
    std::vector<std::shared_ptr<LootDropData>> lootTriple;
    std::vector<LootCard> listOfScraps;
};
