#pragma once
#include "profile/LootDropData.h"

// What lies behind the three wrecks of a deal: a part of a car, a pile of coins, and boosters of all kinds but one.
class DumbController
{
public:
    void OpenDumb();    // a new deal
    bool TryOpenNext(); // deals one of its drops
    void GetAd() { TryOpenNext(); }
    void GetCrystals() { TryOpenNext(); }
    const std::vector<LootCard>& cards() const { return listOfScraps; }
    int cardsCount() const { return int(lootTriple.size()); } // still to deal

private:
    std::vector<std::shared_ptr<LootDropData>> lootTriple;
    std::vector<LootCard> listOfScraps;
};
