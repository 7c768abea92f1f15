#pragma once
#include "profile/LootBoxSettings.h"

// Draws the cards of a box. What the player had often becomes rarer. Drawing grants nothing.
class LootBoxController
{
public:
    using Cards = std::vector<std::shared_ptr<LootDropData>>;
    static std::vector<LootCard> OpenBox(int boxID, int league); // coins first
    static std::vector<LootCard> OpenBox(const LootboxData& box, int league);

    static std::vector<LootCard> Recive(std::vector<LootCard> cards); // grants them all; they know then what was new

    static std::shared_ptr<LootDropData> GenerateLoot(Cards& from); // one of them; the list is empty afterwards
    static Rarity RandomizeRarity();
    static int GetRandom(const std::vector<double>& weights); // an index
    static Cards GetPossibleList(const LootMask* mask, Rarity minRar, int league);
    static Cards GetLootList();
    static bool CheckMask(const LootDropData& drop, const LootMask* mask) { return !mask || mask->IsPass(drop); }
    static bool CheckFullStack(const LootDropData* drop);
    static float summOfRars();
    static float NeedRarityProbablity(Rarity rarity);
};
