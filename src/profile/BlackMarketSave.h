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
    int hintHas = 0, hintNeed = 0; // item parts owned and required, if it was offered as useful

    LootCard ToLootCard() const;
    int PriceForItem() const;
    bool IsForGold() const { return itemType == BlackMarketItemType::booster; } // otherwise crystals
    void Recive(); // grants the item, raises its price and saves the profile
};
