#include "profile/LootBoxLibrary.h"

#include "app/TextTools.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Record.h"
#include "engine/storage/Texts.h"
#include "framework/network/HttpRequest.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"

static constexpr const char *kSettingsFileName = "lootSet.save", *kCraftFileName = "craftSet.save";
// Preference, set once a craft table has been downloaded. Without it, the built-in table is used, not the saved one.
static constexpr const char* kIsCraftDownloaded = "isCraftSetDownloaded";
static constexpr int HighestLeague = 10;
static constexpr std::size_t Columns = 7; // parts, then XP and gold for each rarity

LootBoxLibrary& LootBoxLibrary::instance()
{
    if (!_instance)
        FirstUse(_instance, "LootBoxLibrary").Init(); // needs the catalogue, which calls instance() again while loading
    return *_instance;
}

void LootBoxLibrary::OnStarted()
{
    StartRoutine(UpdateFromInternet());
}

void LootBoxLibrary::Init()
{
    if (std::exchange(isInited, true))
        return;
    CraftTable table;
    for (int level = 0; level < 20; ++level)
    {
        const int xp = CalculateXPreward(level), gold = CalculateMonetCost(level);
        table.push_back({CalculateCrafcCount(level), xp, gold, xp, gold, xp, gold});
    }
    SetCraftTable(std::move(table));

    const Library& library = Library::instance();
    for (const auto type :
         {ShopItemTypes::car, ShopItemTypes::powerUpBuff, ShopItemTypes::powerUpDrop, ShopItemTypes::powerUpFire,
          ShopItemTypes::frontGear, ShopItemTypes::sideGear, ShopItemTypes::backGear, ShopItemTypes::wheels})
        for (ShopItemObj* item : library.GetShopItemsByType(type))
            if (item->enabled)
            {
                const auto& card = _listOfAll.emplace_back(std::make_shared<LootDropDataShopItem>(item));
                if (LootDropDataShopItem*& first = dictionary[card->lootType()][card->index()]; !first)
                    first = card.get();
            }
    LoadSettings();
}

// ------------------------------------------------------------------------------------------------------------- leagues

static constexpr const char* leagueNames[] = {
    "ID_BEGINNER", "ID_SPECIALIST",         "ID_CORPORAL", "ID_SERGEANT",      "ID_LIEUTENANT",        "ID_CAPTAIN",
    "ID_MAJOR",    "ID_LIEUTENANT_COLONEL", "ID_COLONEL",  "ID_MAJOR_GENERAL", "ID_LIEUTENANT_GENERAL"};

int LootBoxLibrary::GetLeagueByRate(int trophies)
{
    return int(std::upper_bound(std::begin(leagueSteps), std::end(leagueSteps), trophies) - leagueSteps) + 1;
}

std::string LootBoxLibrary::GetLeagueName(int league)
{
    return leagueNames[std::clamp(league, 1, int(std::size(leagueNames))) - 1];
}

std::string LootBoxLibrary::LeagueTitle(int league)
{
    return Join(Texts::Get("ID_league", "MainMenu"), " ", league);
}

float LootBoxLibrary::CalculatePower(Rarity rarity, int league, int level)
{
    const float bonus = rarity == Rarity::mythic ? 1.9f : rarity == Rarity::rare ? 0.9f : 0;
    return Library::instance().lootBoxSettings.paramGrow.At((bonus + float(league - 1) * 0.4f + float(level)) / 22);
}

// ------------------------------------------------------------------------------------------------------- upgrade costs

void LootBoxLibrary::SetCraftTable(CraftTable table)
{
    craftCosts = std::move(table);
    _partsCountToCraft = 0;
    for (const std::vector<int>& row : craftCosts)
        _partsCountToCraft += row[kPartsCountIndex];
}

int LootBoxLibrary::MaxLevel() const
{
    return std::min(HighestLevel, int(craftCosts.size()) - 1);
}

// Clamps the level, because an updated table can have fewer rows than the levels that items already have.
const std::vector<int>& LootBoxLibrary::Row(int level) const
{
    return craftCosts[std::size_t(std::clamp(level, 0, int(craftCosts.size()) - 1))];
}

int LootBoxLibrary::GetCraftCount(int level) const
{
    return Row(level)[kPartsCountIndex];
}

int LootBoxLibrary::GetXPReward(int level, Rarity rarity) const
{
    return Row(level)[PairOf(rarity) + kXPrewardIndx];
}

int LootBoxLibrary::GetCraftCost(int level, Rarity rarity) const
{
    return Row(level)[PairOf(rarity) + kCoinsCostIndex];
}

int LootBoxLibrary::CalculateCrafcCount(int level)
{
    return 1 << level;
}

int LootBoxLibrary::CalculateXPreward(int level)
{
    static constexpr int steps[] = {10, 20, 40, 80, 150, 300, 600};
    return level < 2 ? 5 : steps[(level - 2) % 7] * Pow10(2 * ((level - 2) / 7));
}

int LootBoxLibrary::CalculateMonetCost(int level)
{
    static constexpr int steps[] = {10, 20, 50};
    return steps[level % 3] * Pow10(level / 3);
}

int LootBoxLibrary::CalculateXPReward(int upLevel, Rarity rarity)
{
    return CalculateXPreward(upLevel + (rarity == Rarity::mythic ? 5 : rarity == Rarity::rare ? 2 : 0));
}

int LootBoxLibrary::Pow10(int power)
{
    int result = 1;
    for (; power > 0; --power)
        result *= 10;
    return result;
}

// --------------------------------------------------------------------------------------------------------------- cards

LootDropDataShopItem* LootBoxLibrary::GetItemLootData(const ShopItemObj* item) const
{
    for (const auto& card : _listOfAll)
        if (card->target() == item)
            return card.get();
    return nullptr;
}

// ------------------------------------------------------------------------------------------------------ saved settings

static bool IsUsable(const LootBoxLibrary::CraftTable& table)
{
    const auto isRow = [](const std::vector<int>& row)
    { return row.size() == Columns && row[0] >= 1 && *std::min_element(row.begin(), row.end()) >= 0; };
    return table.size() >= 2 && std::all_of(table.begin(), table.end(), isRow);
}

void LootBoxLibrary::LoadSettings()
{
    CraftTable table;
    if (Preferences::GetInt(kIsCraftDownloaded) && PlayerScript::LoadFromFile(kCraftFileName, table) && IsUsable(table))
        SetCraftTable(std::move(table));
    else if (IsUsable(Library::instance().lootBoxSettings.defaultConfig))
    {
        SetCraftTable(Library::instance().lootBoxSettings.defaultConfig);
        SaveCraftSettings();
    }

    Dictionary<LootType, Dictionary<int, SaveItem>> saved;
    if (!PlayerScript::LoadFromFile(kSettingsFileName, saved))
        return;
    for (const auto& [type, cards] : dictionary)
        for (const auto& [index, card] : cards)
            if (const auto* items = saved.Find(type))
                if (const SaveItem* item = items->Find(index))
                    card->SetLootParams(item->rarity, item->league);
}

void LootBoxLibrary::SaveCraftSettings()
{
    PlayerScript::SaveDFile(kCraftFileName, craftCosts);
}

void LootBoxLibrary::SaveSettings()
{
    Dictionary<LootType, Dictionary<int, SaveItem>> saved;
    for (const auto& [type, cards] : dictionary)
        for (const auto& [index, card] : cards)
            saved[type][index] = {type, index, card->assetName, card->rarity(), card->league(), 0};
    PlayerScript::SaveDFile(kSettingsFileName, saved);
}

void LootBoxLibrary::ClearSavaes()
{
    PlayerScript::ClearCache();
}

// ------------------------------------------------------------------------------------------------------- remote tables

template <class Enum>
static std::optional<Enum> Named(std::string_view name)
{
    const auto& names = Describing::enumNames<Enum>;
    const auto found = std::find(names.begin(), names.end(), Trim(name));
    return found != names.end() && !found->empty() ? std::optional(Enum(found - names.begin())) : std::nullopt;
}

static std::optional<int> WholeNumber(std::string_view field)
{
    field = Trim(field);
    if (field.starts_with('+'))
        field.remove_prefix(1);
    return ToNumber<int>(field);
}

bool LootBoxLibrary::ApplyLootConfig(std::string_view text)
{
    const auto lines = Split(text, '\n');
    for (std::size_t i = 1; i < lines.size(); ++i)
    {
        const auto fields = Split(lines[i], ',');
        const auto type = Named<LootType>(fields[0]);
        const auto index = fields.size() > 4 ? WholeNumber(fields[2]) : std::nullopt;
        const auto rarity = fields.size() > 4 ? Named<Rarity>(fields[3]) : std::nullopt;
        const auto league = fields.size() > 4 ? WholeNumber(fields[4]) : std::nullopt;
        // Invalid rarities must be rejected here, because other code uses them as array indexes.
        if (!type || !index || !rarity || !league || *rarity >= Rarity::count || *league < 0 || *league > HighestLeague)
        {
            LogError("stopped reading the loot table at line ", i + 1, ", which is invalid: ", lines[i]);
            return false;
        }
        const auto* cards = dictionary.Find(*type);
        if (!cards)
            LogError("unknown lootType ", Trim(fields[0]));
        else if (LootDropDataShopItem* const* card = cards->Find(*index))
            (*card)->SetLootParams(*rarity, *league);
    }
    SaveSettings();
    return true;
}

std::optional<LootBoxLibrary::CraftTable> LootBoxLibrary::ParseLootConfig(std::string_view text)
{
    CraftTable table;
    const auto lines = Split(text, '\n');
    for (std::size_t i = 1; i < lines.size(); ++i)
    {
        std::vector<int> row;
        for (const std::string_view field : Split(lines[i], ','))
            if (const auto number = WholeNumber(field))
                row.push_back(*number);
            else
                break;
        if (row.size() <= Columns)
        {
            LogError("line ", i + 1, " of the craft table is invalid: ", lines[i]);
            return {};
        }
        table.emplace_back(row.begin() + 1, row.begin() + 1 + Columns); // skips the level column
    }
    if (IsUsable(table))
        return table;
    LogError("the craft table has too few levels or negative costs");
    return {};
}

bool LootBoxLibrary::ApplyCraftSettings(std::string_view text)
{
    auto table = ParseLootConfig(text);
    if (!table)
        return false;
    SetCraftTable(std::move(*table));
    SaveCraftSettings();
    Preferences::SetInt(kIsCraftDownloaded, 1);
    Preferences::Save();
    return true;
}

// Runs once per start of the game. Downloaded tables are saved, and override the built-in ones also when offline.
Routine LootBoxLibrary::UpdateFromInternet()
{
    co_yield StartRoutine(UpdateLootConfigFromInternet());
    co_yield StartRoutine(UpdateCraftSettingsFromInternet());
}

Routine LootBoxLibrary::UpdateLootConfigFromInternet()
{
    return Download(Library::instance().lootBoxSettings.LootConfigCsv, &LootBoxLibrary::ApplyLootConfig);
}

Routine LootBoxLibrary::UpdateCraftSettingsFromInternet()
{
    return Download(Library::instance().lootBoxSettings.CraftSettingsCsv, &LootBoxLibrary::ApplyCraftSettings);
}

Routine LootBoxLibrary::Download(std::string address, bool (LootBoxLibrary::*apply)(std::string_view))
{
    if (address.empty())
        co_return;
    const Vek::Client::HttpRequest request(address);
    while (!request.IsDone())
        co_yield NextFrame();
    if (request.IsGood())
        (this->*apply)(*request.Text());
    else
        LogInfo("Update LootboxSettingsError ", request.Error());
}

STORED(LootBoxLibrary::SaveItem, lootType, index, name, rarity, league, personalRarity);
DESCRIBE(LootBoxLibrary, Component);
