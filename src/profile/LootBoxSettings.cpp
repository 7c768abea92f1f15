#include "profile/LootBoxSettings.h"

#include "app/TextTools.h"
#include "engine/core/Templates.h"
#include "engine/storage/Texts.h"
#include "profile/Library.h"
#include "profile/LootBoxLibrary.h"

std::string LootboxData::boxTitle() const
{
    return Texts::Get(m_boxTitle, "MainMenu");
}
std::string LootboxData::boxDescription() const
{
    return Texts::Get(m_boxDescription, "MainMenu");
}
std::string LootboxData::boxHeader() const
{
    return Texts::Get(m_boxHeader, "MainMenu");
}

std::vector<PossibleCard> LootboxData::GenerateSlots(int count)
{
    static constexpr int MostRares = 10;
    std::vector<PossibleCard> slots{{Rarity::common, 1}};
    for (const int threshold : {5, 20, 50, 100})
        if (count > threshold)
            slots.push_back({Rarity::common, 1});
    const int rares = GetRarsCount(count), mythics = GetMythCount(count);
    if (rares > 0)
        slots.push_back({Rarity::rare, std::min(rares, MostRares)});
    if (rares > MostRares)
        slots.push_back({Rarity::rare, rares - MostRares});
    if (mythics > 0)
        slots.push_back({Rarity::mythic, mythics});
    return slots;
}

int LootboxData::GetMinCoins(int count)
{
    return 10 * count + 15 * GetRarsCount(count) + 20 * GetMythCount(count);
}

int LootboxData::GetMaxCoins(int count)
{
    return Truncate(float(GetMinCoins(count)) * 1.2f);
}

void LootboxData::SetStringConfig(std::string_view text)
{
    const auto fields = Split(text, ',');
    if (fields.size() < 4 || fields[0].empty() || fields[0] == "card")
        return;
    const auto least = ToNumber<int>(fields[1]), most = ToNumber<int>(fields[2]);
    if (least && most && ToNumber<int>(fields[3]))
        m_minimalCoins = *least, m_maximalCoins = *most;
}

// ------------------------------------------------------------------------------------------------------------ settings

namespace
{
struct MoneyRow
{
    int count = 0, addRandCount = 0;
};
struct LootTable
{
    Curve paramGrow;
    std::vector<LootboxData> boxes;
    std::vector<std::vector<int>> _defaultConfig;
    std::vector<ShopItemTypes> lootBoxCards;
    std::vector<MoneyRow> moneyCards;
    std::vector<int> boosterCards;
    std::string LootConfigCsv, CraftSettingsCsv;
};
}

void LootBoxSettings::Load(Library& library)
{
    LootTable table;
    ReadTable("tables/loot.json", table);
    paramGrow = table.paramGrow;
    boxes = table.boxes;
    defaultConfig = table._defaultConfig;
    LootConfigCsv = table.LootConfigCsv;
    CraftSettingsCsv = table.CraftSettingsCsv;
    for (const ShopItemTypes type : table.lootBoxCards)
        for (ShopItemObj* item : library.GetShopItemsByType(type))
            lootBoxCards.push_back(std::make_shared<LootDropDataShopItem>(item));
    for (const MoneyRow& row : table.moneyCards)
    {
        auto& money = moneyCards.emplace_back(std::make_shared<LootDropDataMoney>());
        money->InitWithValues(row.count, row.addRandCount);
    }
    for (const int index : table.boosterCards)
        boosterCards.push_back(std::make_shared<LootDropDataBooster>(&library.boosters.at(std::size_t(index))));
}

static LootDropDataShopItem* AsItem(const std::shared_ptr<LootDropData>& card)
{
    return dynamic_cast<LootDropDataShopItem*>(card.get());
}

void LootBoxSettings::Init()
{
    lootBoxCardsSorted = lootBoxCards;
    std::erase_if(lootBoxCardsSorted,
                  [](const auto& card)
                  {
                      const ShopItemObj* item = AsItem(card) ? AsItem(card)->target() : nullptr;
                      return item && (!item->enabled || (item->parentCar && !item->parentCar->enabled));
                  });
    lootsCount = 0;
    rarityCount.clear();
    typesCount.clear();
    const int parts = LootBoxLibrary::instance().partsCountToCraft();
    for (const auto& card : lootBoxCardsSorted)
        if (AsItem(card))
        {
            lootsCount += parts;
            rarityCount[card->rarity()] += parts;
            typesCount[card->lootType()] += parts;
        }
}

void LootBoxSettings::UpdateAlerts()
{
    for (const auto& card : lootBoxCardsSorted)
        if (LootDropDataShopItem* item = AsItem(card))
            item->UpdaetAlert();
}

LootDropDataShopItem* LootBoxSettings::GetCardByObject(const ShopItemObj* item) const
{
    for (const auto& card : lootBoxCardsSorted)
        if (LootDropDataShopItem* found = AsItem(card); found && found->target() == item)
            return found;
    return nullptr;
}

void LootBoxSettings::LogAll() const
{
    std::string text;
    for (const auto& card : lootBoxCardsSorted)
    {
        const LootDropDataShopItem* item = AsItem(card);
        if (!item)
            continue;
        const ShopCar* car = item->target()->parentCar;
        text +=
            Join("\n", item->target()->itemName, "\t", Describing::enumNames<LootType>[std::size_t(item->lootType())],
                 "\t", Describing::enumNames<Rarity>[std::size_t(item->rarity())], "\t",
                 Describing::enumNames<ShopItemTypes>[std::size_t(item->GetItemType())], "\t", item->index(), "\t",
                 car ? Join(car->index) : "", "\t", item->UpgradesCount());
        for (int level = 1; level <= item->UpgradesCount(); ++level)
            text += Join("\t", item->CountToUpgrade(level), "\t", item->MoneyForUpgrade(level));
    }
    LogInfo(text);
}

DESCRIBE_RECORD(LootboxData, m_boxName, m_basicCardsCount, m_delthaCardsCount, m_minimalCoins, m_maximalCoins,
                m_perLeagueDeltha, m_openSeconds, m_boxTitle, m_boxDescription, m_boxHeader);
DESCRIBE_RECORD(MoneyRow, count, addRandCount);
DESCRIBE_RECORD(LootTable, paramGrow, boxes, _defaultConfig, lootBoxCards, moneyCards, boosterCards, LootConfigCsv,
                CraftSettingsCsv);
