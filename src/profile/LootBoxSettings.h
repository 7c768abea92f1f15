#pragma once
#include "engine/maths/Curve.h"
#include "profile/LootDropData.h"
#include "profile/LootNames.h"

class Library;

// One kind of box.
class LootboxData
{
public:
    std::string m_boxName = "new box";
    int m_basicCardsCount = 1, m_delthaCardsCount = 1; // and for each league
    int m_minimalCoins = 100, m_maximalCoins = 200;    // in league 1
    int m_perLeagueDeltha = 20;                        // coins more for each further one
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

// What boxes there are, what they may hold, and how items grow. Read from data/tables/loot.json.
class LootBoxSettings : public LootNames
{
public:
    Curve paramGrow; // power of an item over rarity, league and level, see LootBoxLibrary::CalculatePower
    std::vector<LootboxData> boxes;              // by box type
    std::vector<std::vector<int>> defaultConfig; // upgrade costs, a row for each level
    std::vector<std::shared_ptr<LootDropData>> lootBoxCards;

    std::string LootConfigCsv, CraftSettingsCsv; // addresses of tables that change the above after release, if any

    // Behind the wrecks of the junk yard.
    std::vector<std::shared_ptr<LootDropDataMoney>> moneyCards;
    std::vector<std::shared_ptr<LootDropDataBooster>> boosterCards;

    // --- filled by Init
    std::vector<std::shared_ptr<LootDropData>> lootBoxCardsSorted; // without what is not in play
    int lootsCount = 0;                                            // parts of all cards
    Dictionary<Rarity, int> rarityCount;
    Dictionary<LootType, int> typesCount;

    void Load(Library& library); // the table
    void Init();                 // whenever the catalogue is loaded
    void UpdateAlerts();
    LootDropDataShopItem* GetCardByObject(const ShopItemObj* item) const;

    void LogAll() const;
};
