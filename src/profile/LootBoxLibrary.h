#pragma once
// Leagues, the power of items, upgrade costs, and all cards that can be drawn.
#include "engine/core/Component.h"
#include "profile/LootDropData.h"

class LootBoxLibrary : public Component
{
public:
    static LootBoxLibrary& instance(); // made on first use

    // --- leagues, 1 to 10, by trophies
    static constexpr int leagueSteps[] = {100, 300, 700, 1100, 2000, 2400, 2800, 3200, 3500}; // trophies
    static int GetLeagueByRate(int trophies);
    static std::string GetLeagueName(int league); // a text key
    static std::string LeagueTitle(int league);   // "League 3"

    // --- an item's power, 0 to 1: all its values grow with it
    static float CalculatePower(Rarity rarity, int league, int level);

    // --- what the step from a level to the next costs; levels beyond the table cost what its last row says
    static constexpr int HighestLevel = 9; // from 0; the game shows one more
    int MaxLevel() const;
    int GetCraftCount(int level) const; // parts
    int GetXPReward(int level, Rarity rarity) const;
    int GetCraftCost(int level, Rarity rarity) const;            // gold
    int partsCountToCraft() const { return _partsCountToCraft; } // from the first level to the last

    // --- cards
    const std::vector<std::shared_ptr<LootDropDataShopItem>>& listOfAll() const { return _listOfAll; }
    LootDropDataShopItem* GetItemLootData(const ShopItemObj* item) const;
    const std::vector<int>& rarityValues() const { return _rarityValues; } // how rare, at the start

    // --- settings that were changed after release
    using CraftTable = std::vector<std::vector<int>>;
    void SaveSettings();
    void SaveCraftSettings();
    static std::optional<CraftTable>
    ParseLootConfig(std::string_view text);      // none, with a line in the log, if unusable
    bool ApplyLootConfig(std::string_view text); // false when it ends at a line that cannot be read
    bool ApplyCraftSettings(std::string_view text);
    void ClearSavaes();

    // --- the formulas behind a table that nobody has written
    static int CalculateCrafcCount(int level);
    static int CalculateXPreward(int level);
    static int CalculateMonetCost(int level);
    static int CalculateXPReward(int upLevel, Rarity rarity);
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

    // Columns of the craft table: the parts, and behind them a pair for each rarity.
    static constexpr std::size_t kPartsCountIndex = 0, kXPrewardIndx = 0, kCoinsCostIndex = 1;
    static std::size_t PairOf(Rarity rarity) { return std::size_t(rarity) * 2 + 1; }

    std::vector<int> _rarityValues{1, 5, 20};
    Dictionary<LootType, Dictionary<int, LootDropDataShopItem*>> dictionary; // by type and item
    std::vector<std::shared_ptr<LootDropDataShopItem>> _listOfAll;
    CraftTable craftCosts;
    int _partsCountToCraft = 0;
    bool isInited = false;
    static inline Ref<LootBoxLibrary> _instance;
};
