#pragma once
// What an offer of the black market shows, costs and gives.
#include "loot/BlackMarketSave.h"
#include "loot/LootDropData.h"

LootCard ToLootCard(const BlackMarketSave& offer);
int PriceForItem(const BlackMarketSave& offer);
inline bool IsForGold(const BlackMarketSave& offer) // else for crystals
{
    return offer.itemType == BlackMarketItemType::booster;
}
void Recive(BlackMarketSave& offer); // one unit; saves
