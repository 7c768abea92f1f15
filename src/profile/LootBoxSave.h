#pragma once
#include "engine/storage/Dictionary.h"
#include "profile/LootType.h"
#include "profile/ShopItemTypes.h"
#include <vector>

class LootDropData;

// What the player has drawn so far. Rarities and types that came often become less likely: the weight of an outcome is
// one divided by its counter, and the smallest counter is always 1.
class LootBoxSave
{
public:
    int cardsCount() const { return _cardsCount; } // draws
    int recivedLootParts() const { return _recivedLootParts; }
    void SaveLoot(const LootDropData& drawn, bool isType, bool isRarity);

    float GetRarityProbablity(Rarity rarity); // the counters
    float GetTypeProbablity(LootType type) const;
    float GetComplexProbablity(const LootDropData& drop);
    static float GetCardProbablity(const LootDropData&) { return 1; }
    void OptimizeRaritySettings();
    std::vector<LootType> GetOwnedTypes() const;
    static bool IsInMask(std::int64_t mask, int index) { return mask == 0 || (mask >> (index & 31) & 1); }
    void UpdateRaityAndTypes(); // counts anew from the parts that the player has received
    void Clear();

private:
    int _recivedLootParts = 0;
    Dictionary<LootType, int> typeSaves;
    Dictionary<Rarity, int> raritySaves;
    int _cardsCount = 0;
};
