#pragma once
// Leagues, item power, upgrade costs, and the list of all cards that can be drawn.
#include "engine/core/Component.h"
#include "profile/LootDropData.h"

class LootBoxLibrary : public Component
{
public:
    static LootBoxLibrary& instance();

    // --- leagues 1 to 10, depending on trophies
    static constexpr int leagueSteps[] = {100, 300, 700, 1100, 2000, 2400, 2800, 3200, 3500}; // for leagues 2 to 10
    static int GetLeagueByRate(int trophies);
    static std::string GetLeagueName(int league); // text key
    static std::string LeagueTitle(int league);   // "League 3"

    // --- item power from 0 to 1; most stats of an item scale with it
    static float CalculatePower(Rarity rarity, int league, int level);

    // --- upgrade costs from a level to the next; levels beyond the table use its last row
    static constexpr int HighestLevel = 9; // zero-based; the interface shows level + 1
    int MaxLevel() const;
    int GetCraftCount(int level) const; // parts
    int GetXPReward(int level, Rarity rarity) const;
    int GetCraftCost(int level, Rarity rarity) const;            // gold
    int partsCountToCraft() const { return _partsCountToCraft; } // sum over the whole table

    // --- cards
    const std::vector<std::shared_ptr<LootDropDataShopItem>>& listOfAll() const { return _listOfAll; }
    LootDropDataShopItem* GetItemLootData(const ShopItemObj* item) const;
    // By rarity: the initial value of its counter in LootBoxSave, and the step by which the counter grows.
    const std::vector<int>& rarityValues() const { return _rarityValues; }

    // --- settings that can be updated after release
    using CraftTable = std::vector<std::vector<int>>;
    void SaveSettings();
    void SaveCraftSettings();
    static std::optional<CraftTable> ParseLootConfig(std::string_view text); // empty if unusable; logs the error
    bool ApplyLootConfig(std::string_view text); // stops at the first invalid line and returns false
    bool ApplyCraftSettings(std::string_view text);
    void ClearSavaes(); // deletes all files of the player, not only these settings

    // --- fallback formulas, used if there is no table of upgrade costs
    static int CalculateCrafcCount(int level);
    static int CalculateXPreward(int level);
    static int CalculateMonetCost(int level);
    static int CalculateXPReward(int upLevel, Rarity rarity); // not used by the game
    static int Pow10(int power);

    struct SaveItem
    {
        LootType lootType = LootType::count;
        int index = 0;
        std::string name;
        Rarity rarity = Rarity::common;
        int league = 1;
        int personalRarity = 0;
    };

private:
    void OnStarted() override;
    void Init();
    void LoadSettings();
    void SetCraftTable(CraftTable table);
    const std::vector<int>& Row(int level) const;
    Routine UpdateFromInternet();
    Routine UpdateLootConfigFromInternet();
    Routine UpdateCraftSettingsFromInternet();
    Routine Download(std::string address, bool (LootBoxLibrary::*apply)(std::string_view));

    // Columns of the craft table: the number of parts, followed by XP and gold for each rarity. The indices of XP and
    // gold are relative to PairOf().
    static constexpr std::size_t kPartsCountIndex = 0, kXPrewardIndx = 0, kCoinsCostIndex = 1;
    static std::size_t PairOf(Rarity rarity) { return std::size_t(rarity) * 2 + 1; }

    std::vector<int> _rarityValues{1, 5, 20};
    Dictionary<LootType, Dictionary<int, LootDropDataShopItem*>> dictionary;
    std::vector<std::shared_ptr<LootDropDataShopItem>> _listOfAll;
    CraftTable craftCosts;
    int _partsCountToCraft = 0;
    bool isInited = false;
    static inline Ref<LootBoxLibrary> _instance;
};
