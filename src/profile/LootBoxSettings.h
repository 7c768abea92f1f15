#pragma once
#include "engine/maths/Curve.h"
#include "profile/LootDropData.h"
#include "profile/LootNames.h"

class Library;

// A type of loot box.
class LootboxData
{
public:
    std::string m_boxName = "new box";
    int m_basicCardsCount = 1, m_delthaCardsCount = 1; // number of parts: basic + league * deltha
    int m_minimalCoins = 100, m_maximalCoins = 200;    // in league 1
    int m_perLeagueDeltha = 20;                        // extra coins per league above 1
    int m_openSeconds = 10800;
    std::string m_boxTitle, m_boxDescription, m_boxHeader; // keys in the sheet "MainMenu"

    int minimalCoins() const { return m_minimalCoins; }
    int maximalCoins() const { return m_maximalCoins; }
    int perLeagueDeltha() const { return m_perLeagueDeltha; }
    int openSeconds() const { return m_openSeconds; }
    std::string boxSprite() const { return "models/box_" + m_boxName; }
    std::string boxOpenSprite() const { return boxSprite() + "+open"; }
    std::string boxTitle() const;
    std::string boxDescription() const;
    std::string boxHeader() const;

    int GetPartsCount(int league) const { return m_basicCardsCount + league * m_delthaCardsCount; }
    std::vector<PossibleCard> GetCardSlots(int league) const { return GenerateSlots(GetPartsCount(league)); }
    static std::vector<PossibleCard> GenerateSlots(int count);
    static int GetRarsCount(int count) { return std::max(0, count - 10) / 5; }
    static int GetMythCount(int count) { return std::max(0, count - 10) / 20; }
    static int GetMinCoins(int count);
    static int GetMaxCoins(int count);
    void SetStringConfig(std::string_view text);
};

// Loot box types, the cards they can contain, and the growth of item stats. Loaded from data/tables/loot.json.
class LootBoxSettings : public LootNames
{
public:
    // Power of an item, see LootBoxLibrary::CalculatePower.
    Curve paramGrow;
    std::vector<LootboxData> boxes;              // index is the box type
    std::vector<std::vector<int>> defaultConfig; // upgrade costs, one row per level
    std::vector<std::shared_ptr<LootDropData>> lootBoxCards;

    // URLs of CSV tables that override the items' rarities and leagues, and the upgrade costs. Empty if not used.
    std::string LootConfigCsv, CraftSettingsCsv;

    // Rewards hidden behind the wrecks in the junkyard.
    std::vector<std::shared_ptr<LootDropDataMoney>> moneyCards;
    std::vector<std::shared_ptr<LootDropDataBooster>> boosterCards;

    // --- computed by Init
    std::vector<std::shared_ptr<LootDropData>> lootBoxCardsSorted; // without disabled items
    int lootsCount = 0;                                            // sum of the parts of all cards
    Dictionary<Rarity, int> rarityCount;
    Dictionary<LootType, int> typesCount;

    void Load(Library& library);
    void Init(); // call after the catalogue was loaded
    void UpdateAlerts();
    LootDropDataShopItem* GetCardByObject(const ShopItemObj* item) const;

    void LogAll() const;
};
