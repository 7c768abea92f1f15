#pragma once
// Boxes drawn in another way than the game does: whatever came often comes less often next time. For balancing; its
// tables are edited outside of the game, and what was drawn is kept between runs.
#include "engine/core/Component.h"
#include "engine/maths/Curve.h"
#include "loot/LootNames.h"

class Configurable : public Component // reads tables one after the other, from data/ or from the web
{
protected:
    virtual std::vector<std::string> UpdateURL() const { return {}; }
    virtual void ParseDatabase(int /*index*/, const std::string& /*data*/) {}
    Routine DownloadDatabase();
};

class LootItem
{
public:
    int m_itemType = 0, m_itemID = 0, m_rarity = 0;
    int m_relativeCost = 1; // twice as dear comes half as often
    int m_count = 1, m_randBonus = 0;

    LootItem() = default;
    LootItem(std::string_view typeName, int itemID, std::string_view rarityName, int cost, int count, int randBonus);
    static int StringToRarity(std::string_view name);
    static int StringToType(std::string_view name);
};

class LootTest : public Component // logs by how much each item grows with each level
{
    void OnStarted() override;
    Curve curve; // to look at one value of it
};

class LootLib : public Configurable // what can be drawn
{
public:
    static inline Ref<LootLib> instance;
    std::vector<LootItem> items;
    std::vector<LootItem> GetListOfObjects(int rarity, int type) const;

private:
    void OnStarted() override;
    std::vector<std::string> UpdateURL() const override { return {itemsTable}; }
    void ParseDatabase(int index, const std::string& data) override;
    std::string itemsTable;
};

struct CardSaveData
{
    int rarity = 0, category = 0, itemID = 0, count = 0;
};
struct LootBoxesLog
{
    int lootBoxType = 0;
    std::vector<CardSaveData> cards;
};
struct LootLog
{
    std::vector<int> rarityLog, typesLog; // the higher, the rarer next time
    std::vector<LootBoxesLog> itemsLog;
};

class LootGenerator : public Configurable
{
public:
    static constexpr int MostBoxes = 64, Types = 7, Rarities = 3;
    struct BoxConfig
    {
        std::int64_t mask = 0;         // bit t: items of type t; 0: all
        std::vector<int> cardsQuality; // for each card the lowest rarity
    };
    struct MaxCount
    {
        int itemType = 0, itemID = 0, maxCount = 0;
    };
    struct Settings : LootNames
    {
        std::vector<int> rarityCost = std::vector<int>(Rarities, 1), typesCost = std::vector<int>(Types, 1);
        std::vector<BoxConfig> boxes;
        std::vector<MaxCount> maxCounts;
    } config;

    static inline Ref<LootGenerator> instance;
    LootLog saves;
    std::vector<LootItem> GenerateBox(int boxType);
    void SaveLootBox(int boxType, const std::vector<LootItem>& cards); // counts against what may come how often
    std::optional<LootItem> Generate(int worstCard, std::int64_t mask);
    static std::size_t GetRandom(const std::vector<float>& weights);
    static void ApplyResults(std::vector<int>& log, const std::vector<int>& costs, std::size_t index);
    bool IsMaxItemsCount(int itemType, int itemID) const;
    void DestroySave(); // everything is as likely as at first

private:
    void OnStarted() override;
    std::vector<std::string> UpdateURL() const override { return {namesTable, settingsTable}; }
    void ParseDatabase(int index, const std::string& data) override;
    void ParseNames(const std::string& data);
    void ParseSetting(const std::string& key, const std::string& value);
    void CheckSaves();
    void Save() const;
    std::string namesTable, settingsTable;
};
