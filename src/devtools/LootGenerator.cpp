#include "devtools/LootGenerator.h"

#include "app/TextTools.h"
#include "engine/core/DataFolder.h"
#include "engine/maths/Dice.h"
#include "framework/network/HttpRequest.h"
#include "profile/Library.h"
#include "profile/LootBoxLibrary.h"
#include "profile/PlayerScript.h"
#include <numeric>

// -------------------------------------------------------------------------------------------------------------- tables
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
            FailDownloadWithError(Join(error, ": ", addresses[i]));
    }
}

void Configurable::FailDownloadWithError(const std::string& error)
{
    LogError(error);
}

std::string Configurable::SaveDataPath(const std::string& fileName)
{
    return PlayerScript::SaveDataPath(fileName);
}

// Splits a CSV table into rows of columns, without the header. Skips rows that are too short.
static std::vector<std::vector<std::string>> Rows(const std::string& table, std::size_t leastColumns)
{
    std::vector<std::vector<std::string>> rows;
    bool isHead = true;
    for (const std::string_view line : Split(table, '\n'))
    {
        const auto columns = Split(Trim(line), ','); // removes the carriage returns of web tables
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
            std::ranges::replace(growth, '.', ','); // for spreadsheets with a decimal comma
            table += "\t" + growth;
        }
    }
    LogInfo(table);
}

// --------------------------------------------------------------------------------------------------------------- items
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
    if (auto known = LoadDatabase<std::vector<LootItem>>(FileName())) // used if the download fails
        items = std::move(*known);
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
            LogError("can't read the item ", row[0], ",", row[1]);
    }
    SaveDatabase(items, FileName());
}

std::vector<LootItem> LootLib::GetListOfObjects(int rarity, int type) const
{
    std::vector<LootItem> found;
    std::ranges::copy_if(items, std::back_inserter(found),
                         [=](const LootItem& item) { return item.rarity() == rarity && item.itemType() == type; });
    return found;
}

// ------------------------------------------------------------------------------------------------------------ settings
void LootGenerator::OnStarted()
{
    if (KeepFirst(instance, this))
        StartRoutine(DownloadDatabase());
}

void LootGenerator::Settings::AddCardToBox(std::size_t boxIndex, int quality)
{
    boxes.resize(std::max(boxes.size(), boxIndex + 1));
    boxes[boxIndex].cardsQuality.push_back(std::clamp(quality, 0, maxRarity()));
}

void LootGenerator::ParseDatabase(int index, const std::string& data)
{
    LogInfo(index == 0 ? "Parse Names" : "Parse Setings");
    if (index == 0)
        return ParseNames(data);
    for (const auto& row : Rows(data, 2))
        ParseSetting(row[0], row[1]);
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

// Parses the number after `word` in a key such as "box3", and returns it as an index. Rejects numbers above `most`,
// because the tables come from outside.
static std::optional<std::size_t> PlaceAfter(const std::string& key, std::string_view word, int most)
{
    if (!key.starts_with(word))
        return {};
    const auto number = ToNumber<int>(std::string_view(key).substr(word.size()));
    if (number && *number >= 1 && *number <= most)
        return std::size_t(*number - 1);
    LogError("unknown key: ", key);
    return {};
}

void LootGenerator::ParseSetting(const std::string& key, const std::string& value)
{
    const int number = ToNumber<int>(value).value_or(0);
    if (const int rarity = config.StringToRarity(key); rarity >= 0 && rarity < Rarities)
        config.rarityCost[std::size_t(rarity)] = number;
    else if (const auto filled = PlaceAfter(key, "box", MostBoxes))
        config.AddCardToBox(*filled, number);
    else if (const auto type = PlaceAfter(key, "typeProb", Types))
        config.typesCost[*type] = number;
    else if (const auto masked = PlaceAfter(key, "maskBox", MostBoxes))
    {
        config.boxes.resize(std::max(config.boxes.size(), *masked + 1));
        std::int64_t& mask = config.boxes[*masked].mask = 0;
        for (const std::string_view bit : Split(value, '_'))
            if (const auto at = ToNumber<int>(bit))
                mask += std::int64_t(1) << (*at & 31);
    }
    else if (const auto parts = Split(key, '_'); key.starts_with("max") && parts.size() > 2)
        config.maxCounts.push_back({ToNumber<int>(parts[1]).value_or(0), ToNumber<int>(parts[2]).value_or(0), number});
}

// ------------------------------------------------------------------------------------------------------------- drawing
std::size_t LootGenerator::GetRandom(const std::vector<float>& weights)
{
    const float wanted = std::accumulate(weights.begin(), weights.end(), 0.f) * Dice::Float();
    float reached = 0; // summed in the same order as above, so the last value is exactly the total
    for (std::size_t i = 0; i < weights.size(); ++i)
        if ((reached += weights[i]) >= wanted)
            return i;
    LogError("WTF");
    return weights.size() - 1;
}

void LootGenerator::ApplyResults(std::vector<int>& log, const std::vector<int>& costs, std::size_t index)
{
    for (int& entry : log)
        if (entry > 1)
            --entry;
    log.at(index) += costs.at(index);
}

std::vector<float> LootGenerator::CostToRelative(const std::vector<int>& costs)
{
    std::vector<float> shares;
    for (const int cost : costs)
        shares.push_back(1 / float(std::max(cost, 1)));
    return shares;
}

std::vector<LootItem> LootGenerator::GenerateBox(int boxType)
{
    std::vector<LootItem> drawn;
    const BoxConfig& box = instance->config.boxes.at(std::size_t(boxType));
    for (const int quality : box.cardsQuality)
        if (const auto item = Generate(quality, box.mask))
            drawn.push_back(*item);
    for (int i = int(drawn.size()) - 1; i > 0; --i)
        std::swap(drawn[std::size_t(i)], drawn[std::size_t(Dice::Int(0, i + 1))]);
    return drawn;
}

std::optional<LootItem> LootGenerator::Generate(int worstCard, std::int64_t mask)
{
    const Settings& config = instance->config;
    LootLogSave::LootLog& saves = instance->saves();
    instance->CheckSaves();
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
        std::erase_if(items,
                      [](const LootItem& item) { return instance->IsMaxItemsCount(item.itemType(), item.itemID()); });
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
        costs.push_back(item.relativeCost());
    const LootItem item = candidates[chosen][GetRandom(CostToRelative(costs))];
    instance->saveHolder().Save();
    return item;
}

bool LootGenerator::IsMaxItemsCount(int itemType, int itemID)
{
    constexpr int mostOfOne = 9;
    const int wheel = LootItem::StringToType("wheel"), decal = LootItem::StringToType("decal");
    if (itemType > decal)
        return false;
    int had = 0;
    for (const LootLogSave::LootBoxesLog& box : saves().itemsLog)
        for (const LootLogSave::CardSaveData& card : box.cards)
            if (card.itemID == itemID && card.category == itemType)
                had += card.count;
    if (itemType == wheel || itemType == decal)
        return had > mostOfOne;
    for (const MaxCount& most : config.maxCounts)
        if (most.itemType == itemType && most.itemID == itemID && most.maxCount >= 0)
            return had >= most.maxCount;
    return true;
}

// ----------------------------------------------------------------------------------------------------------------- log
LootLogSave& LootGenerator::saveHolder()
{
    if (!m_saveHolder)
    {
        m_saveHolder = Owner().Add<LootLogSave>();
        m_saveHolder->Load();
    }
    return *m_saveHolder;
}

void LootGenerator::CheckSaves()
{
    if (saves().rarityLog.size() != config.rarityCost.size())
        saves().rarityLog = config.rarityCost;
    if (saves().typesLog.size() != config.typesCost.size())
        saves().typesLog = config.typesCost;
}

void LootGenerator::SaveLootBox(int boxType, const std::vector<LootItem>& cards)
{
    LootLogSave::LootBoxesLog& box = saves().itemsLog.emplace_back(LootLogSave::LootBoxesLog{boxType, {}});
    for (const LootItem& item : cards)
        box.cards.push_back({item.rarity(), item.itemType(), item.itemID(), item.count()});
    saveHolder().Save();
}

void LootLogSave::Load()
{
    if (auto log = LoadDatabase<LootLog>(FileName()))
        saves = std::move(*log);
    else
        ClearSaves();
}

void LootLogSave::Save() const
{
    SaveDatabase(saves, FileName());
}

void LootLogSave::ClearSaves()
{
    saves = {};
    LootGenerator::instance->CheckSaves();
    Save();
}

STORED(LootItem, m_itemType, m_itemID, m_rarity, m_relativeCost, m_count, m_randBonus);
STORED(LootLogSave::CardSaveData, rarity, category, itemID, count);
STORED(LootLogSave::LootBoxesLog, lootBoxType, cards);
STORED(LootLogSave::LootLog, rarityLog, typesLog, itemsLog);
DESCRIBE(LootTest, Component, curve);
DESCRIBE(LootLib, Component, itemsTable);
DESCRIBE(LootLogSave, Component);
DESCRIBE(LootGenerator, Component, namesTable, settingsTable);
