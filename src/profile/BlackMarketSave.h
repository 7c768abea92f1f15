#pragma once

class LootCard;

enum class BlackMarketItemType
{
    card,
    coins,
    booster,
    box
};

// An offer of the black market.
struct BlackMarketSave
{
    BlackMarketItemType itemType = BlackMarketItemType::card;
    int idValue = 0;               // index of the card or booster, or the number of coins
    int step = 0;                  // purchases so far; each one raises the price
    int hintHas = 0, hintNeed = 0; // parts owned and needed for the item's next level; 0 if the offer doesn't show them

    LootCard ToLootCard() const;
    int PriceForItem() const;
    bool IsForGold() const { return itemType == BlackMarketItemType::booster; } // otherwise crystals
    void Recive(); // grants the item, raises its price and saves the profile
};
