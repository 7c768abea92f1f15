#pragma once
#include "engine/storage/Dictionary.h"
#include "profile/LootType.h"
#include "profile/ShopItemTypes.h"
#include <vector>

class LootDropData;

// Statistics of the cards the player has drawn. They make frequent rarities and types less likely: the weight of an
// outcome is 1 / its counter. The counters are shifted so that the smallest one is 1.
class LootBoxSave
{
public:
    int cardsCount() const { return _cardsCount; } // grows with each card and each extra part that is drawn
    int recivedLootParts() const { return _recivedLootParts; }
    void SaveLoot(const LootDropData& drawn, bool isType, bool isRarity);

    float GetRarityProbablity(Rarity rarity); // the counters, not probabilities
    float GetTypeProbablity(LootType type) const;
    float GetComplexProbablity(const LootDropData& drop);
    static float GetCardProbablity(const LootDropData&) { return 1; }
    void OptimizeRaritySettings();
    std::vector<LootType> GetOwnedTypes() const;
    static bool IsInMask(std::int64_t mask, int index) { return mask == 0 || (mask >> (index & 31) & 1); }
    void UpdateRaityAndTypes(); // recomputes the counters from the player's items
    void Clear();

private:
    int _recivedLootParts = 0;
    Dictionary<LootType, int> typeSaves;
    Dictionary<Rarity, int> raritySaves;
    int _cardsCount = 0;
};
