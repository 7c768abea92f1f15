#include "devtools/LootGenerator.h"

#include "app/TextTools.h"
#include "engine/core/DataFolder.h"
#include "engine/maths/Dice.h"
#include "engine/storage/Files.h"
#include "engine/storage/ObjectGraph.h"
#include "framework/network/HttpRequest.h"
#include "loot/LootBoxLibrary.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"
#include <numeric>

static constexpr const char *LogFile = "log.dat", *ItemsFile = "lib.dat";

// --------------------------------------------------------------------------------------------------------------- tables
Routine Configurable::DownloadDatabase()
{
    const std::vector<std::string> addresses = UpdateURL();
    for (std::size_t i = 0; i < addresses.size(); ++i)
    {
        LogInfo("Start Download ", Owner().Name(), "\t", addresses[i]);
        std::optional<std::string> text;
        std::string error = "No such file";
        if (addresses[i].find("://") == std::string::npos)
            text = ReadData(addresses[i]);
        else
        {
            const Vek::Client::HttpRequest request(addresses[i]);
            while (!request.IsDone())
                co_yield NextFrame();
            if (request.IsGood())
                text = request.Text();
            error = request.Error();
        }
        if (text)
            ParseDatabase(int(i), *text);
        else
            LogError(error, ": ", addresses[i]);
    }
}

static std::vector<std::vector<std::string>> Rows(const std::string& table,
                                                  std::size_t leastColumns) // without the head
{
    std::vector<std::vector<std::string>> rows;
    bool isHead = true;
    for (const std::string_view line : Split(table, '\n'))
    {
        const auto columns = Split(Trim(line), ','); // tables from the web have longer line ends
        if (!std::exchange(isHead, false) && columns.size() >= leastColumns)
            rows.emplace_back(columns.begin(), columns.end());
    }
    return rows;
}

void LootTest::OnStarted()
{
    LogInfo(WithDecimals(curve.At(1.5f), 2));
    std::string table = "Name\tleague\trarity";
    for (int level = 1; level <= 10; ++level)
        table += Join("\t", level);
    const Curve& power = Library::instance().lootBoxSettings.paramGrow;
    for (const auto& card : LootBoxLibrary::instance().listOfAll())
    {
        const Rarity rarity = card->GetRarity();
        table += Join("\n", card->GetName(), "\t", card->GetLeague(), "\t",
                      Describing::enumNames<Rarity>[std::size_t(rarity)]);
        float before = 0;
        for (int level = 0; level < 10; ++level)
        {
            const float now =
                power.At((float(rarity) * 1.3f + float(card->GetLeague() - 1) * 0.9f + float(level)) / 21);
            std::string growth = WithDecimals(now - std::exchange(before, now), 4);
            std::ranges::replace(growth, '.', ','); // for a spreadsheet
            table += "\t" + growth;
        }
    }
    LogInfo(table);
}

// ---------------------------------------------------------------------------------------------------------------- items
static int GetIndexByString(std::initializer_list<std::string_view> list, std::string_view name)
{
    const auto found = std::ranges::find(list, name);
    if (found != list.end())
        return int(found - list.begin());
    LogError("Unexpected type: ", name);
    return -1;
}

int LootItem::StringToRarity(std::string_view name)
{
    return GetIndexByString({"common", "uncommon", "rare"}, name);
}

int LootItem::StringToType(std::string_view name)
{
    return GetIndexByString({"Blueprint", "wheel", "decal", "money", "cry", "booster", "material"}, name);
}

LootItem::LootItem(std::string_view typeName, int itemID, std::string_view rarityName, int cost, int count,
                   int randBonus)
    : m_itemType(StringToType(typeName)), m_itemID(itemID), m_rarity(StringToRarity(rarityName)),
      m_relativeCost(std::max(cost, 1)), m_count(count), m_randBonus(randBonus)
{
}

void LootLib::OnStarted()
{
    if (!KeepFirst(instance, this))
        return;
    if (const auto stored = Files::Read(PlayerScript::SaveDataPath(ItemsFile))) // in case the web says nothing
        if (std::vector<LootItem> known; ReadGraph(*stored, known).empty())
            items = std::move(known);
    StartRoutine(DownloadDatabase());
}

void LootLib::ParseDatabase(int, const std::string& data)
{
    items.clear();
    for (const auto& row : Rows(data, 6))
    {
        const auto id = ToNumber<int>(row[1]), cost = ToNumber<int>(row[3]), count = ToNumber<int>(row[4]),
                   bonus = ToNumber<int>(row[5]);
        if (id && cost && count && bonus)
            items.emplace_back(row[0], *id, row[2], *cost, *count, *bonus);
        else
            LogError("an item cannot be read: ", row[0], ",", row[1]);
    }
    Files::Write(PlayerScript::SaveDataPath(ItemsFile), WriteGraph(items));
}

std::vector<LootItem> LootLib::GetListOfObjects(int rarity, int type) const
{
    std::vector<LootItem> found;
    std::ranges::copy_if(items, std::back_inserter(found),
                         [=](const LootItem& item) { return item.m_rarity == rarity && item.m_itemType == type; });
    return found;
}

// ------------------------------------------------------------------------------------------------------------- settings
void LootGenerator::OnStarted()
{
    if (!KeepFirst(instance, this))
        return;
    if (const auto stored = Files::Read(PlayerScript::SaveDataPath(LogFile)))
        if (LootLog log; ReadGraph(*stored, log).empty())
            saves = std::move(log);
    StartRoutine(DownloadDatabase());
}

void LootGenerator::ParseDatabase(int index, const std::string& data)
{
    LogInfo(index == 0 ? "Parse Names" : "Parse Setings");
    if (index == 0)
        return ParseNames(data);
    for (const auto& row : Rows(data, 2))
        ParseSetting(row[0], row[1]);
    CheckSaves();
}

void LootGenerator::ParseNames(const std::string& data)
{
    for (const auto& row : Rows(data, 3))
    {
        const auto value = ToNumber<int>(row[1]);
        if (!value)
            continue;
        if (row[0] == "rarity")
            config.AddRarityName(*value, row[2]);
        else if (row[0] == "type")
            config.AddTypesName(*value, row[2]);
        else if (row[0].starts_with("item_"))
            config.AddItemName(std::string(Split(row[0], '_')[1]), *value, row[2]);
    }
}

// The number behind a word, from 1 up to a limit: the tables come from outside.
static std::optional<std::size_t> PlaceAfter(const std::string& key, std::string_view word, int most)
{
    if (!key.starts_with(word))
        return {};
    const auto number = ToNumber<int>(std::string_view(key).substr(word.size()));
    if (number && *number >= 1 && *number <= most)
        return std::size_t(*number - 1);
    LogError("no such place: ", key);
    return {};
}

void LootGenerator::ParseSetting(const std::string& key, const std::string& value)
{
    const int number = ToNumber<int>(value).value_or(0);
    const auto box = [this](std::size_t place) -> BoxConfig&
    {
        config.boxes.resize(std::max(config.boxes.size(), place + 1));
        return config.boxes[place];
    };
    if (const int rarity = config.StringToRarity(key); rarity >= 0 && rarity < Rarities)
        config.rarityCost[std::size_t(rarity)] = number;
    else if (const auto filled = PlaceAfter(key, "box", MostBoxes))
        box(*filled).cardsQuality.push_back(std::clamp(number, 0, Rarities - 1));
    else if (const auto type = PlaceAfter(key, "typeProb", Types))
        config.typesCost[*type] = number;
    else if (const auto masked = PlaceAfter(key, "maskBox", MostBoxes))
    {
        std::int64_t& mask = box(*masked).mask = 0;
        for (const std::string_view bit : Split(value, '_'))
            if (const auto at = ToNumber<int>(bit))
                mask += std::int64_t(1) << (*at & 31);
    }
    else if (const auto parts = Split(key, '_'); key.starts_with("max") && parts.size() > 2)
        config.maxCounts.push_back({ToNumber<int>(parts[1]).value_or(0), ToNumber<int>(parts[2]).value_or(0), number});
}

// ----------------------------------------------------------------------------------------------------------------- draw
std::size_t LootGenerator::GetRandom(const std::vector<float>& weights)
{
    const float wanted = std::accumulate(weights.begin(), weights.end(), 0.f) * Dice::Float();
    float reached = 0; // at the end exactly the sum above
    for (std::size_t i = 0; i < weights.size(); ++i)
        if ((reached += weights[i]) >= wanted)
            return i;
    LogError("WTF");
    return weights.size() - 1;
}

void LootGenerator::ApplyResults(std::vector<int>& log, const std::vector<int>& costs, std::size_t index)
{
    for (int& entry : log)
        entry = std::max(entry - 1, std::min(entry, 1));
    log.at(index) += costs.at(index);
}

static std::vector<float> CostToRelative(const std::vector<int>& costs)
{
    std::vector<float> shares;
    for (const int cost : costs)
        shares.push_back(1 / float(std::max(cost, 1)));
    return shares;
}

std::vector<LootItem> LootGenerator::GenerateBox(int boxType)
{
    std::vector<LootItem> drawn;
    const BoxConfig& box = config.boxes.at(std::size_t(boxType));
    for (const int quality : box.cardsQuality)
        if (const auto item = Generate(quality, box.mask))
            drawn.push_back(*item);
    for (int i = int(drawn.size()) - 1; i > 0; --i)
        std::swap(drawn[std::size_t(i)], drawn[std::size_t(Dice::Int(0, i + 1))]);
    return drawn;
}

std::optional<LootItem> LootGenerator::Generate(int worstCard, std::int64_t mask)
{
    CheckSaves();
    const int chance = int(GetRandom(CostToRelative(saves.rarityLog)));
    const int rarity = std::max(chance, worstCard);
    if (worstCard == 0 || worstCard < chance)
        ApplyResults(saves.rarityLog, config.rarityCost, std::size_t(rarity));

    std::vector<std::vector<LootItem>> candidates;
    std::vector<std::size_t> types;
    std::vector<float> weights;
    for (int type = 0; type < Types; ++type)
    {
        std::vector<LootItem> items = LootLib::instance->GetListOfObjects(rarity, type);
        std::erase_if(items, [this](const LootItem& item) { return IsMaxItemsCount(item.m_itemType, item.m_itemID); });
        if (items.empty() || (mask != 0 && !(mask >> type & 1)))
            continue;
        candidates.push_back(std::move(items));
        types.push_back(std::size_t(type));
        weights.push_back(float(config.typesCost[std::size_t(type)]));
    }
    if (candidates.empty())
    {
        LogError("Что-то пошло не так, win rars ", rarity);
        return {};
    }
    const std::size_t chosen = GetRandom(weights);
    ApplyResults(saves.typesLog, config.typesCost, types[chosen]);
    std::vector<int> costs;
    for (const LootItem& item : candidates[chosen])
        costs.push_back(item.m_relativeCost);
    const LootItem item = candidates[chosen][GetRandom(CostToRelative(costs))];
    Save();
    return item;
}

bool LootGenerator::IsMaxItemsCount(int itemType, int itemID) const
{
    constexpr int mostOfOne = 9;
    const int wheel = LootItem::StringToType("wheel"), decal = LootItem::StringToType("decal");
    if (itemType > decal)
        return false;
    int had = 0;
    for (const LootBoxesLog& box : saves.itemsLog)
        for (const CardSaveData& card : box.cards)
            if (card.itemID == itemID && card.category == itemType)
                had += card.count;
    if (itemType == wheel || itemType == decal)
        return had > mostOfOne;
    for (const MaxCount& most : config.maxCounts)
        if (most.itemType == itemType && most.itemID == itemID && most.maxCount >= 0)
            return had >= most.maxCount;
    return true;
}

// ------------------------------------------------------------------------------------------------------------ what came
void LootGenerator::CheckSaves()
{
    if (saves.rarityLog.size() != config.rarityCost.size())
        saves.rarityLog = config.rarityCost;
    if (saves.typesLog.size() != config.typesCost.size())
        saves.typesLog = config.typesCost;
}

void LootGenerator::SaveLootBox(int boxType, const std::vector<LootItem>& cards)
{
    LootBoxesLog& box = saves.itemsLog.emplace_back(LootBoxesLog{boxType, {}});
    for (const LootItem& item : cards)
        box.cards.push_back({item.m_rarity, item.m_itemType, item.m_itemID, item.m_count});
    Save();
}

void LootGenerator::DestroySave()
{
    saves = {};
    CheckSaves();
    Save();
}

void LootGenerator::Save() const
{
    Files::Write(PlayerScript::SaveDataPath(LogFile), WriteGraph(saves));
}

STORED(LootItem, m_itemType, m_itemID, m_rarity, m_relativeCost, m_count, m_randBonus);
STORED(CardSaveData, rarity, category, itemID, count);
STORED(LootBoxesLog, lootBoxType, cards);
STORED(LootLog, rarityLog, typesLog, itemsLog);
DESCRIBE(LootTest, Component, curve);
DESCRIBE(LootLib, Component, itemsTable);
DESCRIBE(LootGenerator, Component, namesTable, settingsTable);
