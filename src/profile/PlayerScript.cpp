#include "profile/PlayerScript.h"

#include "app/Constants.h"
#include "app/LocalPlatform.h"
#include "app/PluginsManager.h"
#include "app/PluginsManagerTracker.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Texts.h"
#include "profile/Campaign.h"
#include "profile/Library.h"
#include "profile/MissionManager.h"
#include <charconv>
#include <random>

// ------------------------------------------------------------------------------------------------------------ creation

PlayerScript& PlayerScript::playerScript()
{
    if (!inst)
        FirstUse(inst, "PlayerScript").Init(); // after `inst` is set: loading calls playerScript()
    return *inst;
}

void PlayerScript::OnStarted()
{
    if (!KeepFirst(inst, this) || isLoaded)
        return;
    Owner().MakePersistent();
    Init();
}

// --------------------------------------------------------------------------------------------------------------- money
// Amounts are stored in the preferences as a masked value and its mask, so that they can't be found as plain numbers.
// This only hides them from a casual look; it isn't protection.

static int newKey()
{
    return Dice::Int(70, 1000);
}

struct MaskedValue
{
    const char *value, *key;
    // `plain` is the copy in the profile, used if the preference is missing.
    int Get(int plain) const
    {
        const int mask = Preferences::GetInt(key);
        return Preferences::Has(value) ? Preferences::GetInt(value) ^ mask : plain;
    }
    int Set(int amount) const // returns the masked value
    {
        const int mask = newKey();
        Preferences::SetInt(key, mask);
        Preferences::SetInt(value, amount ^ mask);
        return amount ^ mask;
    }
};

static int Sum(int amount, int gain)
{
    return amount > INT_MAX - gain ? INT_MAX : amount + gain;
}

static constexpr MaskedValue maskedGold{"Gold", "GoldKey"}, maskedCry{"Cry", "CryKey"}, maskedRate{"Rate", "RateKey"};

int PlayerScript::GetGold()
{
    return data.gold = maskedGold.Get(data.gold);
}

int PlayerScript::GetCry()
{
    return data.crystal = maskedCry.Get(data.crystal);
}

int PlayerScript::SetGold(int value)
{
    return maskedGold.Set(data.gold = value);
}

int PlayerScript::SetCry(int value)
{
    return maskedCry.Set(data.crystal = value);
}

void PlayerScript::AddGold(int amount, bool isFromShop)
{
    if (amount <= 0)
        return;
    MissionManager::instance().AddEventAction(MissionManager::kEarnCoins, float(amount));
    SetGold(Sum(GetGold(), amount));
    PluginsManagerTracker::Income(PluginsManagerTracker::kMoney, amount, isFromShop);
    Save();
    onMoneyChange();
}

void PlayerScript::AddCry(int amount, bool isFromShop)
{
    if (amount <= 0)
        return;
    SetCry(Sum(GetCry(), amount));
    PluginsManagerTracker::Income(PluginsManagerTracker::kCrystals, amount, isFromShop);
    PluginsManager::AddAchivment(Constants::kAchEarnCry1, amount);
    Save();
    onMoneyChange();
}

bool PlayerScript::BuyByGold(int price)
{
    if (price < 0 || GetGold() < price)
        return false;
    SetGold(GetGold() - price);
    onMoneyChange();
    return true;
}

bool PlayerScript::BuyByCrystals(int price)
{
    if (price < 0 || GetCry() < price)
        return false;
    SetCry(GetCry() - price);
    PluginsManager::AddAchivment(Constants::kAchSpendCry1, price);
    onMoneyChange();
    return true;
}

int PlayerScript::playerCoins()
{
    return inst ? inst->GetGold() : 0;
}

int PlayerScript::playerCry()
{
    return inst ? inst->GetCry() : 0;
}

// Uses the amounts from the profile, because they match its items. The preferences might have been saved at another
// time.
void PlayerScript::TakeAmounts()
{
    data.Validate();
    SetGold(data.gold);
    SetCry(data.crystal);
    maskedRate.Set(data.rate);
    Reset_wasRateCalculated();
}

// ------------------------------------------------------------------------------------------------- XP, level, trophies

int PlayerScript::GetRate()
{
    if (std::exchange(isRateWasAdded, false))
        data.cachesRateVal = maskedRate.Get(data.rate);
    return data.cachesRateVal;
}

void PlayerScript::AddRate(int amount)
{
    if (amount <= 0)
        return;
    const int before = GetRate(), after = Sum(before, amount);
    maskedRate.Set(data.rate = after);
    isRateWasAdded = true;
    PluginsManagerTracker::Income(PluginsManagerTracker::kXP, amount, false);
    PluginsManager::GameCenterLeaderBoardSubmitScore(data.rate);
    Save();
    onRateChange(before, after);
}

int PlayerScript::level()
{
    const int rate = GetRate();
    if (std::exchange(_wasRateCalculated, rate) != rate)
        _level = GetLevelByRate(rate);
    return _level;
}

int PlayerScript::GetLevelByRate(int rate)
{
    const auto& begins = Constants::LevelRate;
    return int(std::upper_bound(begins.begin() + 1, begins.end(), rate) - begins.begin());
}

void PlayerScript::Reset_wasRateCalculated()
{
    _level = _wasRateCalculated = -1;
    isRateWasAdded = true;
}

int PlayerScript::playerLevel()
{
    return inst ? inst->level() : 1;
}

int PlayerScript::playerLeague()
{
    return inst ? inst->league() : 1;
}

int PlayerScript::playerTrophies()
{
    return inst ? inst->cariera.trophies() : 0;
}

// --------------------------------------------------------------------------------------------------------------- items

int PlayerScript::GetCustomizationByType(ShopItemTypes type)
{
    if (type == ShopItemTypes::decal || type == ShopItemTypes::color)
    {
        const Inventory::OwnedCar* car = GetCurrentCar();
        return car ? car->customization.GetIndexByType(type) : -1;
    }
    if (type == ShopItemTypes::car)
        return data.currentCar;
    return IsPowerUp(type) ? data.ChosenPowerUp(type) : data.currentCustomization.GetIndexByType(type);
}

bool PlayerScript::IsBuyed(ShopItemTypes type, int index, int parentCarIndex)
{
    Inventory& inventory = playerScript().inventory();
    if (type == ShopItemTypes::car)
        return inventory.IsHaveCar(index);
    if (type != ShopItemTypes::decal)
        return inventory.IsHaveGear(type, index);
    Inventory::OwnedCar* car = inventory.GetCar(parentCarIndex);
    return car && car->IsHaveCarItem(type, index);
}

bool PlayerScript::isUsed(ShopItemTypes type, int index)
{
    return index == playerScript().GetCustomizationByType(type);
}

int PlayerScript::SearchGear(std::span<const ShopGear> gears, int my)
{
    const int from = gears[std::size_t(my)].showInShopIndex;
    int next = my;
    for (int i = 0; i < int(gears.size()); ++i)
    {
        const ShopGear& gear = gears[std::size_t(i)];
        if (gear.enabled && gear.showInShopIndex > from && !gear.IsOwned() &&
            (next == my || gear.showInShopIndex < gears[std::size_t(next)].showInShopIndex))
            next = i;
    }
    return next;
}

void PlayerScript::SetNewName(std::string_view newName)
{
    data.name = newName;
    data.isNameEntered = true;
    Save();
    onNameChange();
}

bool PlayerScript::FindTestCar()
{
    Library& library = Library::instance();
    int best = 0;
    for (const Inventory::OwnedCar& car : inventory().cars)
        if (const ShopItemObj* item = library.GetShopItemOfTypeByIndex(ShopItemTypes::car, car.index))
            best = std::max(best, item->showInShopIndex);
    const ShopCar* next = nullptr;
    for (const ShopCar& car : library.shop_Cars)
        if (car.enabled && car.showInShopIndex > best && !inventory().GetCar(car.index) &&
            (!next || car.showInShopIndex < next->showInShopIndex))
            next = &car;
    testCustomization = {};
    if (!next)
        return false;
    testCarIndex = next->index;
    testCustomization.usedDecal = Dice::Int(0, int(next->decals.size()));
    testCustomization.usedColor = Dice::Int(0, int(library.shop_Colors.size()));
    testCustomization.upgradeLvl = 2;
    testCustomization.usedFrontGear = testCustomization.usedSideGear = testCustomization.usedBackGear = 2;
    testCustomization.UpdatePerkList(testCarIndex);
    return true;
}

// ------------------------------------------------------------------------------------------------------------ campaign

int PlayerScript::GetTotalContractStarsCount() const
{
    int stars = 0;
    for (const CupSave& cup : cariera.cups)
        for (const auto& contract : cup.contractSaves)
            if (contract)
                for (const auto& level : contract->missionComplete)
                    stars += level ? level->starsCount() : 0;
    return stars;
}

ContractSave* PlayerScript::GetContractSave(int contract, int cup)
{
    if (cup < 0 || cup >= int(cariera.cups.size()))
        return nullptr;
    const auto& saves = cariera.cups[std::size_t(cup)].contractSaves;
    return contract >= 0 && contract < int(saves.size()) ? saves[std::size_t(contract)].get() : nullptr;
}

void PlayerScript::SetContractMapComplete(int contract, int subContract, int cup, int place)
{
    winSubContract = true;
    if (cup >= int(cariera.cups.size()))
        cariera.cups.resize(std::size_t(cup) + 1);
    auto& saves = cariera.cups[std::size_t(cup)].contractSaves;
    if (contract >= int(saves.size()))
        saves.resize(std::size_t(contract) + 1);
    auto& save = saves[std::size_t(contract)];
    if (!save)
        save = std::make_unique<ContractSave>(subContract, place);
    MapInfoSave& level = save->GetSubContractSave(subContract);
    winSubContractFirstTime = winSubContractFirstTime || !level.isSubContractCompleted;
    level.isSubContractCompleted = true;
    level.bestPlace = std::min(level.bestPlace, place);
    Save();
}

void PlayerScript::SetCupOpen(int cup)
{
    cariera.cups.at(std::size_t(cup)).isOpen = true;
    Save();
}

bool PlayerScript::IsCupOpened(int cup) const
{
    const auto& cups = MapsHolderData::instance().cups;
    return cup >= 0 && cup < int(cups.size()) && !cups[std::size_t(cup)].contracts.empty() && cariera.IsCupOpened(cup);
}

bool PlayerScript::IsQuickRaceOpened(std::string_view quickRaceName) const
{
    const MapsHolderData& maps = MapsHolderData::instance();
    if (std::ranges::any_of(maps.quickRaceMaps,
                            [&](const QuickRaceMap& map) { return map.open && map.nameDecorative == quickRaceName; }))
        return true;
    const int stars = GetTotalContractStarsCount();
    for (int cup = 0; cup < maps.cupsCount() && IsCupOpened(cup); ++cup)
    {
        const std::vector<ContractData>& contracts = maps.cups[std::size_t(cup)].contracts;
        for (std::size_t i = 0; i < contracts.size(); ++i)
        {
            if (stars < contracts[i].openCondition)
                continue;
            for (std::size_t level = 0; level < contracts[i].subContracts.size(); ++level)
            {
                const QuickRaceMap* map = maps.Find(contracts[i].subContracts[level].missionController);
                if (!map)
                    LogError("!!! CUP ", cup, " Cont ", i, " SubCon ", level, " missionController is NULL");
                else if (std::ranges::any_of(
                             maps.quickRaceMaps, // including other variants of the same level
                             [&](const QuickRaceMap& one)
                             { return one.levelName == map->levelName && one.nameDecorative == quickRaceName; }))
                    return true;
            }
        }
    }
    return false;
}

int PlayerScript::PackContractCode(int cup, int contract, int subContract)
{
    return cup * 10000 + contract * 100 + subContract;
}

void PlayerScript::CarrierVisited(int cup, int contract, int subContract)
{
    if (!IsCarrierVisited(cup, contract, subContract))
        cariera.contractVisited.push_back(PackContractCode(cup, contract, subContract));
}

bool PlayerScript::IsCarrierVisited(int cup, int contract, int subContract) const
{
    const auto& visited = cariera.contractVisited;
    return std::find(visited.begin(), visited.end(), PackContractCode(cup, contract, subContract)) != visited.end();
}

template <class Maps>
static auto FindMap(Maps& maps, std::string_view name) -> decltype(&maps.front())
{
    for (auto& map : maps)
        if (map.nameOfMap == name)
            return &map;
    return nullptr;
}

// Returns the record, or INT_MIN if it is impossible. Older versions also saved the times of races with fewer laps.
static int SoundRecord(const MapInfoSave& save)
{
    const auto& maps = MapsHolderData::instance().quickRaceMaps;
    const auto map =
        std::ranges::find(maps, save.nameOfMap, [](const auto& one) { return one.levelName + one.postFix; });
    const bool isSpoilt = map != maps.end() && map->IsRace() && save.recordValue > -1000 * map->unbeatable;
    return isSpoilt ? INT_MIN : save.recordValue;
}

void PlayerScript::SetNewMapRecord(std::string_view mapName, int newRecord, int place)
{
    if (MapInfoSave* map = FindMap(cariera.mapInfos, mapName))
    {
        map->recordValue = std::max(SoundRecord(*map), newRecord);
        map->bestPlace = std::min(map->bestPlace, place);
        return;
    }
    MapInfoSave& map = cariera.mapInfos.emplace_back();
    map.nameOfMap = mapName;
    map.recordValue = newRecord;
    map.bestPlace = place;
    Save();
}

int PlayerScript::GetMapPosition(std::string_view mapName) const
{
    const MapInfoSave* map = FindMap(cariera.mapInfos, mapName);
    return map ? std::abs(map->bestPlace) : MapInfoSave::NoPlace;
}

int PlayerScript::GetMapRecord(std::string_view mapName) const
{
    const MapInfoSave* map = FindMap(cariera.mapInfos, mapName);
    const int record = map ? SoundRecord(*map) : INT_MIN;
    return record == INT_MIN ? 0 : std::abs(record);
}

std::string PlayerScript::FormatTimeString(TimeSpan time)
{
    const auto two = [](TimeSpan number) { return Join(number < 10 ? "0" : "", number); };
    return Join(two(time / OneMinute % 60), ":", two(time / OneSecond % 60), ".", two(time / (OneSecond / 100) % 100));
}

// -------------------------------------------------------------------------------------------------------- online error

std::string PlayerScript::lastGlobalMultiplayerError()
{
    return std::exchange(_lastGlobalMultiplayerError, {});
}

void PlayerScript::SetDisconnectGMPError(std::string_view newError)
{
    if (_lastGlobalMultiplayerError.empty())
        _lastGlobalMultiplayerError = Texts::Has(newError, "mp") ? Texts::Get(newError, "mp") : std::string(newError);
}

// ------------------------------------------------------------------------------------------------------------ identity

std::string PlayerScript::ID()
{
    // Don't use Dice here: it would change the sequence of random numbers in the first round after the start.
    static const auto __uniqueGeneratedID = 1 + std::random_device()() % 999999;
    return Join(LocalPlatform::DeviceID(), __uniqueGeneratedID);
}

std::string PlayerScript::saveIdentificator()
{
    return Preferences::Has(KeySaveID) ? Preferences::GetText(KeySaveID) : LocalPlatform::DeviceID();
}

void PlayerScript::SetSaveIdentificator(std::string_view value)
{
    Preferences::SetText(KeySaveID, value);
}

bool PlayerScript::isLocalSaves() const
{
    return Preferences::GetInt(kICLOUDSYNC) == 1;
}

void PlayerScript::SetIsLocalSaves(bool on)
{
    if (on)
        Preferences::SetInt(kICLOUDSYNC, 1);
    else
        Preferences::Remove(kICLOUDSYNC);
}

// ------------------------------------------------------------------------------------------------------------- helpers
int PlayerScript::GetNextAvaibleProperty(int cur, const std::vector<bool>& arr, bool useNull)
{
    const int places = int(arr.size()) + useNull;
    for (int step = 1; step <= places; ++step)
    {
        const int next = (cur + step) % places;
        if (next == int(arr.size()))
            return -1;
        if (arr[std::size_t(next)])
            return next;
    }
    return -1;
}

std::string PlayerScript::reverseWithXOR(std::string value, char key)
{
    for (char& letter : value)
        letter = char(letter ^ key);
    return value;
}

int PlayerScript::ConvertValue(std::string_view inputValue)
{
    int value = 0;
    const char* const end = inputValue.data() + inputValue.size();
    const auto [rest, error] = std::from_chars(inputValue.data(), end, value);
    return error == std::errc() && rest == end ? value : 0;
}

std::string PlayerScript::GetDesktopDocumentsPath()
{
    return Files::Private("");
}

// For apps whose files are in APP/Data: returns the folder Documents next to APP.
std::string PlayerScript::GetiPhoneDocumentsPath()
{
    const std::string path = GetDesktopDocumentsPath();
    const std::size_t ending = 5;
    const std::string app = path.substr(0, path.size() - std::min(path.size(), ending));
    return app.substr(0, app.rfind('/')) + "/Documents";
}

DESCRIBE(PlayerScript, Component);
