#pragma once

class LootCard;

enum class BlackMarketItemType
{
    card,
    coins,
    booster,
    box
};

// One offer of the black market: what it shows, costs and gives.
struct BlackMarketSave
{
    BlackMarketItemType itemType = BlackMarketItemType::card;
    int idValue = 0;               // the card's or booster's index, or the number of coins
    int step = 0;                  // purchases so far: each makes the next dearer
    int hintHas = 0, hintNeed = 0; // parts of the item, when it was offered as useful

    LootCard ToLootCard() const;
    int PriceForItem() const;
    bool IsForGold() const { return itemType == BlackMarketItemType::booster; } // else for crystals
    void Recive();                                                              // one unit; saves
};
