#pragma once
// An alternative loot box algorithm for balancing: rarities that were drawn often become less likely. Its tables are
// edited outside the game, and the drawn cards are saved between runs.
#include "engine/core/Component.h"
#include "engine/maths/Curve.h"
#include "engine/storage/Files.h"
#include "engine/storage/ObjectGraph.h"
#include "profile/LootNames.h"

// Loads tables from data/ or from the web, and stores objects in the player's folder.
class Configurable : public Component
{
protected:
    virtual std::vector<std::string> UpdateURL() const { return {}; }
    virtual std::string FileName() const { return {}; }
    virtual void ParseDatabase(int /*index*/, const std::string& /*data*/) {}
    Routine DownloadDatabase();
    static void FailDownloadWithError(const std::string& error);

    static std::string SaveDataPath(const std::string& fileName);
    template <class T>
    static void SaveDatabase(const T& graph, const std::string& fileName)
    {
        Files::Write(SaveDataPath(fileName), WriteGraph(graph));
    }
    template <class T>
    static std::optional<T> LoadDatabase(const std::string& fileName) // empty if the file is missing or broken
    {
        const auto stored = Files::Read(SaveDataPath(fileName));
        if (!stored)
            return {};
        T graph;
        const std::string error = ReadGraph(*stored, graph);
        if (error.empty())
            return graph;
        LogError(fileName, ": ", error);
        return {};
    }
};

class LootItem
{
public:
    LootItem() = default;
    LootItem(std::string_view typeName, int itemID, std::string_view rarityName, int cost, int count, int randBonus);
    int itemType() const { return m_itemType; }
    int itemID() const { return m_itemID; }
    int rarity() const { return m_rarity; }
    int relativeCost() const { return m_relativeCost; } // twice the cost means half the probability
    int count() const { return m_count; }
    int randBonus() const { return m_randBonus; }
    static int StringToRarity(std::string_view name);
    static int StringToType(std::string_view name);

private:
    int m_itemType = 0, m_itemID = 0, m_rarity = 0, m_relativeCost = 1, m_count = 1, m_randBonus = 0;
};

// Logs how much the power of each item would grow with each level, if rarity and league counted more than they do in
// LootBoxLibrary::CalculatePower.
class LootTest : public Component
{
    void OnStarted() override;
    Curve curve; // for logging a single value
};

// All items that can be drawn.
class LootLib : public Configurable
{
public:
    static inline Ref<LootLib> instance;
    std::vector<LootItem> items;
    std::vector<LootItem> GetListOfObjects(int rarity, int type) const;

private:
    void OnStarted() override;
    std::vector<std::string> UpdateURL() const override { return {itemsTable}; }
    std::string FileName() const override { return "lib.dat"; }
    void ParseDatabase(int index, const std::string& data) override;
    std::string itemsTable;
};

class LootLogSave : public Configurable
{
public:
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
        std::vector<int> rarityLog; // by rarity; a high value makes it less likely
        std::vector<int> typesLog;  // has no effect
        std::vector<LootBoxesLog> itemsLog;
    } saves;

    void Load();
    void Save() const;
    void ClearSaves(); // empties the log, which also resets the probabilities

private:
    std::string FileName() const override { return "log.dat"; }
};

class LootGenerator : public Configurable
{
public:
    static constexpr int MostBoxes = 64, Types = 7, Rarities = 3;
    struct BoxConfig
    {
        std::int64_t mask = 0;         // bit t allows items of type t; 0 allows all
        std::vector<int> cardsQuality; // minimum rarity of each card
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
        int maxRarity() const { return int(rarityCost.size()) - 1; }
        void AddCardToBox(std::size_t boxIndex, int quality);
    } config;

    static inline Ref<LootGenerator> instance;
    static std::vector<LootItem> GenerateBox(int boxType);
    static std::optional<LootItem> Generate(int worstCard, std::int64_t mask);
    static std::size_t GetRandom(const std::vector<float>& weights);
    static void ApplyResults(std::vector<int>& log, const std::vector<int>& costs, std::size_t index);
    static std::vector<float> CostToRelative(const std::vector<int>& costs);

    int maxRarity() const { return config.maxRarity(); }
    int cardsInBox(int i) const { return int(config.boxes.at(std::size_t(i)).cardsQuality.size()); }
    std::string ItemName(int type, int index) const { return config.GetItemName(type, index); }
    std::string RarityName(int value) const { return config.IntToRarity(value); }
    std::string TypeName(int value) const { return config.IntToType(value); }

    LootLogSave& saveHolder();
    LootLogSave::LootLog& saves() { return saveHolder().saves; }
    void CheckSaves();
    void SaveLootBox(int boxType, const std::vector<LootItem>& cards);
    std::vector<LootLogSave::LootBoxesLog> GetCardsLog() { return saves().itemsLog; }
    bool IsMaxItemsCount(int itemType, int itemID);
    bool IsCanGenerateItem(int type, int id) { return !IsMaxItemsCount(type, id); }
    void DestroySave() { saveHolder().ClearSaves(); }

private:
    void OnStarted() override;
    std::vector<std::string> UpdateURL() const override { return {namesTable, settingsTable}; }
    void ParseDatabase(int index, const std::string& data) override;
    void ParseNames(const std::string& data);
    void ParseSetting(const std::string& key, const std::string& value);
    Ref<LootLogSave> m_saveHolder;
    std::string namesTable, settingsTable;
};
