#include "profile/Inventory.h"

#include "app/Constants.h"
#include "app/PluginsManager.h"
#include "app/RealTimeManager.h"
#include "app/TextTools.h"
#include "engine/storage/Record.h"
#include "profile/Library.h"
#include "profile/LootBoxLibrary.h"
#include "profile/PlayerScript.h"
#include "profile/ProfileServices.h"

static constexpr char splitInItem = '~';
static constexpr int QuickBoxes = 3, QuickSeconds = 5; // the first boxes after the tutorial open faster

static std::string_view NameOf(ShopItemTypes type)
{
    return Describing::enumNames<ShopItemTypes>[std::size_t(type)];
}

static std::optional<ShopItemTypes> TypeNamed(std::string_view name)
{
    for (auto type = ShopItemTypes::error; type <= ShopItemTypes::special; type = ShopItemTypes(int(type) + 1))
        if (NameOf(type) == name)
            return type;
    return {};
}

template <class List>
static auto FindItem(List& items, ShopItemTypes type, int index) -> decltype(&items.front())
{
    for (auto& item : items)
        if (item.Is(type, index))
            return &item;
    return nullptr;
}

static bool IsBoxLessonDone()
{
    return PlayerScript::playerScript().cariera.CheckTutorial(PlayerScriptCariera::Tutorials::Lootbox);
}

// --------------------------------------------------------------------------------------------------------- owned items

std::string Inventory::InventoryItem::SaveToString() const
{
    return Join(NameOf(itemType), splitInItem, index, splitInItem, cardsCount);
}

bool Inventory::InventoryItem::ItemFromString(std::string_view text)
{
    const auto parts = Split(text, splitInItem);
    if (parts.size() < 3)
        return false;
    const auto type = TypeNamed(parts[0]);
    const auto place = ToNumber<int>(parts[1]), cards = ToNumber<int>(parts[2]);
    if (!type || !place || !cards)
        return false;
    itemType = *type, index = *place, cardsCount = *cards;
    return true;
}

std::string Inventory::PowerUp::SaveToString() const
{
    return Join(InventoryItem::SaveToString(), splitInItem, upgradeLevel, splitInItem, upgradeEndTime, splitInItem,
                upgradeEndTimeGlobal);
}

bool Inventory::PowerUp::ItemFromString(std::string_view text)
{
    const auto parts = Split(text, splitInItem);
    if (parts.size() < 6 || !InventoryItem::ItemFromString(text))
        return false;
    const auto reached = ToNumber<int>(parts[3]);
    const auto end = ToNumber<std::int64_t>(parts[4]), endGlobal = ToNumber<std::int64_t>(parts[5]);
    if (!reached || !end || !endGlobal)
        return false;
    upgradeLevel = *reached, upgradeEndTime = *end, upgradeEndTimeGlobal = *endGlobal;
    return true;
}

void Inventory::OwnedCar::AddCarItem(const ShopItemObj& item)
{
    AddCarItem(InventoryItem(item.type, item.index));
}

void Inventory::OwnedCar::AddCarItem(const InventoryItem& item)
{
    if (!IsHaveCarItem(item.itemType, item.index))
        carPersonalItems.push_back(item);
}

bool Inventory::OwnedCar::RemoveItem(const ShopItemObj& item)
{
    return std::erase_if(carPersonalItems, [&](const InventoryItem& own) { return own.Is(item.type, item.index); }) > 0;
}

Inventory::InventoryItem* Inventory::OwnedCar::GetCarPersonalItem(ShopItemTypes type, int at)
{
    return FindItem(carPersonalItems, type, at);
}

bool Inventory::OwnedCar::IsFullUpgrade() const
{
    return customization.upgradeLvl >= LootBoxLibrary::instance().MaxLevel();
}

int Inventory::OwnedCar::UsedCustomizationByType(ShopItemTypes type) const
{
    if (type == ShopItemTypes::car)
        return index;
    return IsPowerUp(type) ? PlayerScript::playerScript().data.ChosenPowerUp(type) : customization.GetIndexByType(type);
}

bool Inventory::PowerUp::IsFullUpgrade() const
{
    const ShopItemObj* item = Library::instance().GetShopItemOfTypeByIndex(itemType, index);
    return item && upgradeLevel >= item->GetMaxLevel();
}

TimeSpan Inventory::PowerUp::UpgradeTimeLeft() const
{
    const TimeSpan left = upgradeEndTimeGlobal - RealTimeManager::Now().ToFileTime();
    return upgradeEndTime != 0 ? std::max<TimeSpan>(left, 0) : 0;
}

bool Inventory::PowerUp::CheckUpgrade()
{
    if (upgradeEndTime == 0 || !RealTimeManager::ready() || UpgradeTimeLeft() > 0)
        return false;
    SkipUpgradeTime();
    PluginsManager::PushLocalNotificationDelete(KeyForPushNotification);
    return true;
}

void Inventory::PowerUp::SkipUpgradeTime()
{
    if (upgradeEndTime == 0)
        return;
    ++upgradeLevel;
    upgradeEndTime = upgradeEndTimeGlobal = 0;
}

Inventory::InventoryItem* Inventory::GetItem(ShopItemTypes type, int index)
{
    InventoryItem* own = GetShopItemFromAnyPlace(type, index);
    return own ? own : FindItem(inventotyItems, type, index);
}

Inventory::InventoryItem* Inventory::GetShopItemFromAnyPlace(ShopItemTypes type, int index)
{
    if (type == ShopItemTypes::car)
        return GetCar(index);
    if (IsPowerUp(type))
        return GetPowerUp(type, index);
    return FindItem(inventotyItems, type, index);
}

Inventory::OwnedCar* Inventory::GetCar(int carIndex)
{
    return FindItem(cars, ShopItemTypes::car, carIndex);
}

Inventory::PowerUp* Inventory::GetPowerUp(ShopItemTypes type, int index)
{
    return FindItem(powerUps, type, index);
}

bool Inventory::IsHaveCar(int carIndex)
{
    const ShopItemObj* car = Library::instance().GetShopItemOfTypeByIndex(ShopItemTypes::car, carIndex);
    return car && car->enabled && GetCar(carIndex);
}

bool Inventory::IsHaveGear(ShopItemTypes type, int index)
{
    return GetShopItemFromAnyPlace(type, index) != nullptr;
}

int Inventory::GetNextItemLvl(const ShopItemObj& item)
{
    if (const OwnedCar* car = item.type == ShopItemTypes::car ? GetCar(item.index) : nullptr)
        return std::min(car->customization.upgradeLvl + 1, 10);
    if (const PowerUp* powerUp = GetPowerUp(item.type, item.index))
        return std::min(powerUp->upgradeLevel + 1, item.GetMaxLevel());
    return 0;
}

// --------------------------------------------------------------------------------------------------------------- parts

int Inventory::CraftPartsCount(const ShopItemObj& item)
{
    return item.GetPartsCount();
}

int Inventory::CraftPartsCount(ShopItemTypes type, int index)
{
    const InventoryItem* item = GetItem(type, index);
    return item ? item->cardsCount : 0;
}

bool Inventory::ConsumeCraftPart(const ShopItemObj& item, int count)
{
    InventoryItem* own = item.GetSaveItem();
    if (!own || own->cardsCount < count)
        return false;
    own->cardsCount -= count;
    PlayerScript::playerScript().Save();
    return true;
}

void Inventory::AddCraftPart(LootDropDataShopItem& drop, int count)
{
    if (count <= 0 || !drop.target())
        return;
    drop.target()->AddCards(count);
    drop.UpdaetAlert();
}

void Inventory::RecivePowerUp(const ShopPowerUp& powerUp)
{
    if (!GetPowerUp(powerUp.type, powerUp.index))
        powerUps.emplace_back(powerUp.type, powerUp.index);
}

void Inventory::ReciveGear(const ShopItemObj& item)
{
    ReciveGear(item.type, item.index);
}

void Inventory::ReciveGear(ShopItemTypes type, int index)
{
    if (IsHaveGear(type, index))
        return;
    inventotyItems.emplace_back(type, index);
    if (!IsGear(type) || !IsBoxLessonDone())
        return;
    constexpr int fromLessons = 3;
    const auto gears = std::ranges::count_if(inventotyItems, IsGear, &InventoryItem::itemType);
    for (const Achievement& achievement : {Constants::kAchGears1, Constants::kAchGears2, Constants::kAchGears3})
        PluginsManager::SubmitAchivment(achievement, int(gears) - fromLessons);
}

int Inventory::GetRecivedCraftItemsCount(const LootDropDataShopItem& drop)
{
    int parts = drop.target()->GetPartsCount();
    for (int level = 0; level <= drop.target()->GetLevel() - 2; ++level)
        parts += LootBoxLibrary::instance().GetCraftCount(level);
    return parts;
}

bool Inventory::IsCanReciveLootBoxItems(const LootDropDataShopItem& drop)
{
    return GetRecivedCraftItemsCount(drop) < drop.SummOfAllParts();
}

// -------------------------------------------------------------------------------------------------------- "new" badges

// Special values in alertSystem instead of a level. neverSeen: the item is new. notYet: the player has seen it, but
// couldn't upgrade it yet.
static constexpr int neverSeen = -1, notYet = -2;

static bool IsReady(const ShopItemObj& item)
{
    return item.IsCanUpgrade() && item.IsGoldEnothToUpgrade();
}

bool Inventory::IsShowAlertForItem(const ShopItemObj& item)
{
    const Dictionary<int, int>* seen = alertSystem.Find(item.type);
    const int* level = seen ? seen->Find(item.index) : nullptr;
    if (level && *level == neverSeen)
        return true;
    if (level && *level == notYet)
        return IsReady(item);
    return item.IsPartsEnothToUpgrade() && (!level || *level < item.GetLevel());
}

void Inventory::AlertItemNew(const ShopItemObj& item)
{
    alertSystem[item.type][item.index] = neverSeen;
}

void Inventory::ForgetAlerts()
{
    alertSystem.clear();
}

void Inventory::AlertItemAdd(const ShopItemObj& item)
{
    if (IsShowAlertForItem(item))
        onAlertChanged(item);
}

void Inventory::AlertItemRemove(const ShopItemObj& item)
{
    Dictionary<int, int>& seen = alertSystem[item.type];
    const int* before = seen.Find(item.index);
    const int now = item.IsMaxLevel() || IsReady(item) ? item.GetLevel() : notYet;
    const bool isNew = !before || *before != now;
    seen[item.index] = now;
    if (!isNew)
        return;
    PlayerScript::playerScript().Save(); // otherwise the badge would return after a restart
    onAlertChanged(item);
}

int Inventory::GetAlertsForType(ShopItemTypes type)
{
    const auto& items = Library::instance().GetShopItemsByType(type);
    return int(std::count_if(items.begin(), items.end(),
                             [](const ShopItemObj* item) { return item->enabled && item->IsAlert(); }));
}

int Inventory::CompressAlertData(const ShopItemObj& item, int level)
{
    const int car = item.parentCar ? item.parentCar->index : 0;
    return int(item.type) * 1000000 + item.index * 10000 + car * 100 + level;
}

// --------------------------------------------------------------------------------------------------------------- boxes

bool Inventory::AddLootBox(int boxType)
{
    LogInfo("<color=green>RECIVE LOOTBOX ", boxType, " </color>");
    if (!isCanAddLootBox())
        return false;
    PlayerScript& player = PlayerScript::playerScript();
    _lastRecivedLB = boxType;
    auto box = std::make_shared<LootBoxUnopened>(boxType, player.league());
    if (IsBoxLessonDone() && recivedBoxedCount++ < QuickBoxes)
        box->SetCustomOpenTime(QuickSeconds);
    unopenedLootBoxes.push_back(std::move(box));
    player.Save();
    onReciveLootBox();
    return true;
}

bool Inventory::IsAnyLootBoxInOpening() const
{
    return std::any_of(unopenedLootBoxes.begin(), unopenedLootBoxes.end(),
                       [](const auto& box) { return box->IsOnOpening(); });
}

std::shared_ptr<LootBoxUnopened> Inventory::GetBox(int index) const
{
    return index >= 0 && index < boxesCount() ? unopenedLootBoxes[std::size_t(index)] : nullptr;
}

void Inventory::RemoveLootBox(int index)
{
    if (index >= 0 && index < boxesCount())
        unopenedLootBoxes.erase(unopenedLootBoxes.begin() + index);
}

bool Inventory::ConsumeLootBox(const LootBoxUnopened& box)
{
    for (int i = 0; i < boxesCount(); ++i)
        if (unopenedLootBoxes[std::size_t(i)].get() == &box)
            return ConsumeLootBox(i);
    return false;
}

bool Inventory::ConsumeLootBox(int index)
{
    if (!GetBox(index))
        return false;
    RemoveLootBox(index);
    PlayerScript::playerScript().Save();
    onReciveLootBox();
    return true;
}

int Inventory::starsForLootBox() const
{
    return PlayerScript::playerScript().GetTotalContractStarsCount() - starsForLootBoxChecked;
}

bool Inventory::IsStarCountReciveLootBox()
{
    const int before = starsForLootBoxChecked;
    while (starsForLootBox() >= kStarsPerBox)
    {
        LogInfo("IsStarCountReciveLootBox! ");
        starsForLootBoxChecked += kStarsPerBox; // the stars are spent even if all slots are full and the box is lost
        AddLootBox();
    }
    ProfileServices::StarsChanged();
    return starsForLootBoxChecked != before;
}

// --------------------------------------------------------------------------------------------------- free items, reset

DateTime Inventory::GetLastReciveTime(const std::string& key) const
{
    const std::int64_t* last = lastReciveTime.Find(key);
    return last ? DateTime::FromBinary(*last) : DateTime();
}

TimeSpan Inventory::GetTimeForClaimFree(const std::string& key, int delaySeconds) const
{
    return delaySeconds * OneSecond - (DateTime::Now() - GetLastReciveTime(key));
}

void Inventory::ClaimTimeItemComplete(const std::string& key)
{
    lastReciveTime[key] = DateTime::Now().ToBinary();
    PlayerScript::playerScript().Save();
}

void Inventory::ResetSave()
{
    _lootBoxSaves.Clear();
    recivedBoxedCount = starsForLootBoxChecked = 0;
    ForgetAlerts();
    cars.clear();
    powerUps.clear();
    inventotyItems.clear();
    unknownItems.clear();
    unknownPowerUps.clear();
    unknownCars.clear();
    unopenedLootBoxes.clear();
    lastReciveTime.clear();
    onReciveLootBox();
}

// The loaded data may come from another device, another version or a damaged file. Unknown items would cause errors in
// all code that looks them up in the catalogue, so they are moved to separate lists.
void Inventory::Validate()
{
    const Library& library = Library::instance();
    const auto isKnown = [&](const InventoryItem& item)
    { return library.GetShopItemOfTypeByIndex(item.itemType, item.index) != nullptr; };
    const auto setAside = [&](auto& items, auto& unknown)
    {
        const std::size_t before = unknown.size();
        std::ranges::move(unknown, std::back_inserter(items)); // this version might know some of them
        const auto others = std::ranges::stable_partition(items, isKnown);
        unknown.assign(others.begin(), others.end());
        items.erase(others.begin(), others.end());
        if (unknown.size() > before)
            LogWarning("the profile holds ", unknown.size(), " items that are missing in the catalogue");
    };
    for (auto* const list : {&cars, &unknownCars})
        for (OwnedCar& car : *list) // damaged files may contain other types here
            car.itemType = ShopItemTypes::car;
    setAside(inventotyItems, unknownItems);
    setAside(powerUps, unknownPowerUps);
    setAside(cars, unknownCars);
    const int boxTypes = int(library.lootBoxSettings.boxes.size());
    std::erase_if(unopenedLootBoxes,
                  [&](const auto& box) { return !box || box->boxIndx() < 0 || box->boxIndx() >= boxTypes; });
    for (const auto& box : unopenedLootBoxes)
        if (const TimeSpan most = box->WaitOpen() * OneSecond; box->IsOnOpening() && box->GetWaitTime() > most)
            box->SkipTime(box->GetWaitTime() - most); // the clock was ahead when the opening was started
    for (auto& [key, time] : lastReciveTime)
        time = std::min(DateTime::FromBinary(time), DateTime::Now()).ToBinary();
}

// ----------------------------------------------------------------------------------------------------------- text form

std::string Inventory::SaveToString() const
{
    std::string text;
    for (const InventoryItem& item : inventotyItems)
        text += (text.empty() ? "" : ",") + item.SaveToString();
    return text;
}

void Inventory::LoadFromString(std::string_view text)
{
    for (const std::string_view part : Split(text, ','))
        if (InventoryItem item; part.size() > 2 && item.ItemFromString(part))
            inventotyItems.push_back(item);
}

#define OF_EVERY_ITEM cardsCount, itemType, index, level
STORED(Inventory::InventoryItem, OF_EVERY_ITEM);
STORED(Inventory::OwnedCar, OF_EVERY_ITEM, customization, carPersonalItems);
STORED(Inventory::PowerUp, OF_EVERY_ITEM, upgradeLevel, lastCheckUpgrade, upgradeEndTime, upgradeEndTimeGlobal,
       isLocalUpgradeCompleteShowed, KeyForPushNotification);
STORED(Inventory, alertSystem, inventotyItems, powerUps, cars, _lootBoxSaves, unopenedLootBoxes, _lastRecivedLB,
       starsForLootBoxChecked, recivedBoxedCount, lastReciveTime, unknownItems, unknownPowerUps, unknownCars);
