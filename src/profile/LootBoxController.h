#pragma once
#include "profile/LootBoxSettings.h"

// Draws the cards of a loot box. Rarities and types the player got often become less likely (see LootBoxSave). Drawing
// doesn't grant anything: call Recive for that.
class LootBoxController
{
public:
    using Cards = std::vector<std::shared_ptr<LootDropData>>;
    static std::vector<LootCard> OpenBox(int boxID, int league); // the first card holds the coins
    static std::vector<LootCard> OpenBox(const LootboxData& box, int league);

    static std::vector<LootCard> Recive(std::vector<LootCard> cards); // grants all cards and sets isNew()

    static std::shared_ptr<LootDropData> GenerateLoot(Cards& from); // draws one card and clears the list
    static Rarity RandomizeRarity();
    static int GetRandom(const std::vector<double>& weights); // returns an index into weights
    static Cards GetPossibleList(const LootMask* mask, Rarity minRar, int league);
    static Cards GetLootList();
    static bool CheckMask(const LootDropData& drop, const LootMask* mask) { return !mask || mask->IsPass(drop); }
    static bool CheckFullStack(const LootDropData* drop);
    static float summOfRars();
    static float NeedRarityProbablity(Rarity rarity);
};
