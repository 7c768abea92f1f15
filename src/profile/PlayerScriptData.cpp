#include "profile/PlayerScriptData.h"

#include "engine/storage/Preferences.h"
#include "engine/storage/Record.h"
#include "engine/storage/Texts.h"
#include "profile/Library.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"

void PlayerScriptData::UseDefaultSettings()
{
    *this = {};
    PlayerScript& player = PlayerScript::playerScript();
    player.Reset_wasRateCalculated();
    name = Texts::Get("ID_default_name ", "MainMenu"); // the trailing space is part of the key
    gas();
    Preferences::Remove("Rate");
    player.SetCry(0);
    player.SetGold(0);
    MissionManager::Forget(); // the goals belong to the old profile

    Library& library = Library::instance();
    for (const auto type :
         {ShopItemTypes::car, ShopItemTypes::wheels, ShopItemTypes::frontGear, ShopItemTypes::sideGear,
          ShopItemTypes::backGear, ShopItemTypes::powerUpBuff, ShopItemTypes::powerUpFire, ShopItemTypes::powerUpDrop})
        if (ShopItemObj* first = library.GetShopItemOfTypeByIndex(type, 0))
            first->AddCards(1);
    inventory.ForgetAlerts(); // no "new" badges for the items everyone starts with

    // Receiving the first car changed the state of the special offers: reset it.
    timeToSwitchSpecialInApp = -1;
    isSpecialInAppCar = false;
    racesBeforeSpecialInApp = kRacesBeforeShowSpecialOfferOnStart;
    versionUpdate = 1;
}

// The garage shows unknown and disabled items as locked or not at all, but the player would keep driving with them.
void PlayerScriptData::Validate()
{
    inventory.Validate();
    const Library& library = Library::instance();
    const auto check = [&](ShopItemTypes type, int& used, int instead = 0)
    {
        const ShopItemObj* item = library.GetShopItemOfTypeByIndex(type, used);
        if (!item || !item->enabled)
            used = instead;
    };
    check(ShopItemTypes::car, currentCar);
    check(ShopItemTypes::powerUpFire, weaponSkill);
    check(ShopItemTypes::powerUpDrop, dropSkill);
    check(ShopItemTypes::powerUpBuff, supportSkill);
    check(ShopItemTypes::frontGear, currentCustomization.usedFrontGear);
    check(ShopItemTypes::sideGear, currentCustomization.usedSideGear);
    check(ShopItemTypes::backGear, currentCustomization.usedBackGear);
    check(ShopItemTypes::wheels, currentCustomization.usedWheel);
    for (Inventory::OwnedCar& own : inventory.cars)
    {
        const ShopCar& car = library.GetCar(own.index);
        check(ShopItemTypes::color, own.customization.usedColor,
              library.GetNextValid(ShopItemTypes::color, car.defaultColor - 1)); // default colour or the next valid one
        int& decal = own.customization.usedDecal;
        if (decal < 0 || decal >= int(car.decals.size()) || !car.decals[std::size_t(decal)].enabled)
            decal = 0;
    }
}

int& PlayerScriptData::ChosenPowerUp(ShopItemTypes type)
{
    return type == ShopItemTypes::powerUpFire   ? weaponSkill
           : type == ShopItemTypes::powerUpDrop ? dropSkill
                                                : supportSkill;
}

GasController& PlayerScriptData::gas()
{
    if (!gasController)
        gasController.emplace().SetFull();
    return *gasController;
}

AdManager& PlayerScriptData::adManager()
{
    return _adManager ? *_adManager : _adManager.emplace();
}

void PlayerScriptData::SetSavesEnabled(bool enabled)
{
    LogInfo(">>>>>>> ENABLE SAVES ", enabled ? "<color=green>TRUE</color>" : "<color=red>FALSE</color>");
    __isSavesEnabled = enabled;
}

CarCustomization PlayerScriptData::GetCarCustomization(int carIndex)
{
    const Library& library = Library::instance();
    const auto levelOf = [&](ShopItemTypes type, int index)
    {
        const ShopItemObj* item = library.GetShopItemOfTypeByIndex(type, index);
        return item ? item->GetLevel() : 0;
    };
    CarCustomization result(currentCustomization, carIndex);
    result.upgradeLvl = levelOf(ShopItemTypes::car, carIndex);
    result.usedWheelLvl = levelOf(ShopItemTypes::wheels, result.usedWheel);
    result.usedFrontGearLvl = levelOf(ShopItemTypes::frontGear, result.usedFrontGear);
    result.usedSideGearLvl = levelOf(ShopItemTypes::sideGear, result.usedSideGear);
    result.usedBackGearLvl = levelOf(ShopItemTypes::backGear, result.usedBackGear);

    // Gears and wheels are shared by all cars, decal and colour belong to each car.
    if (const Inventory::OwnedCar* car = inventory.GetCar(carIndex))
    {
        result.usedDecal = car->customization.usedDecal;
        result.usedColor = car->customization.usedColor;
    }
    else if (const ShopItemObj* car = library.GetShopItemOfTypeByIndex(ShopItemTypes::car, carIndex))
    {
        result.usedDecal = 0;
        result.usedColor = static_cast<const ShopCar*>(car)->defaultColor;
    }
    result.UpdatePerkList(carIndex);
    return result;
}

void PlayerScriptData::AddBooster(BoosterType type)
{
    ++boosterCounts[type];
    PlayerScript::playerScript().Save();
}

int PlayerScriptData::AddAchivVal(const std::string& key, int inc)
{
    return stepAchivLib[key] += inc;
}

bool PlayerScriptData::ConsumeBooster(BoosterType type)
{
    if (GetBoosterCount(type) <= 0)
        return false;
    --boosterCounts[type];
    PlayerScript::playerScript().Save();
    return true;
}

bool PlayerScriptData::IsNonConsumbleBuyed(std::string_view key) const
{
    return std::find(nonConsumbleItemsBuyed.begin(), nonConsumbleItemsBuyed.end(), key) != nonConsumbleItemsBuyed.end();
}

void PlayerScriptData::AddNonConsumbleItem(const std::string& key)
{
    if (!IsNonConsumbleBuyed(key))
        nonConsumbleItemsBuyed.push_back(key);
    if (key == kRemoveAdPack)
        PlayerScript::playerScript().Save();
}

bool PlayerScriptData::IsAdsDisabled() const
{
    return IsNonConsumbleBuyed(kRemoveAdPack) || IsNonConsumbleBuyed(kStarterPack);
}

void PlayerScriptData::NeedShowCar()
{
    timeToSwitchSpecialInApp = DateTime::Now().ToFileTime() - 100;
    isSpecialInAppCar = false;
    racesBeforeSpecialInApp = 0;
}

void PlayerScriptData::BotDowngrade()
{
    LogInfo(" >> BotDowngrade");
    _botDowngrade = BOT_DOWNGRADE_RACES;
}

void PlayerScriptData::PlayGameWithBots()
{
    _botDowngrade = std::max(0, _botDowngrade - 1);
}

float PlayerScriptData::RelativeBotDowngrade() const
{
    return Clamp01(float(_botDowngrade) / BOT_DOWNGRADE_RACES);
}

float PlayerScriptData::BotDowngradeSpeedMultipler() const
{
    return 1 - BOT_DOWNGRADE_SPEED * RelativeBotDowngrade();
}

float PlayerScriptData::BotDowngradeHealthMultipler() const
{
    return 1 - BOT_DOWNGRADE_HP * RelativeBotDowngrade();
}

STORED(PlayerScriptData, gasController, __isSavesEnabled, gold, crystal, isNameEntered, rate, lastCheckedRate,
       cachesRateVal, name, isDisableAds, nonConsumbleItemsBuyed, isRated, currentCar, currentCustomization,
       weaponSkill, dropSkill, supportSkill, typeControll, missionsCompleted, missionsSaveString,
       timeLimitedEventsSaveString, keyEveryDayRewardCount, keyEveryDayRewardDate, boosterCounts, scrapsCount,
       racesBeforeSpecialInApp, timeToSwitchSpecialInApp, isSpecialInAppCar, lastSpecialInAppShowed, versionUpdate,
       blackMarketLastCheck, blackMarketSaves, blackMarketBlackList, gameStarsRate, everydayNotificationID,
       stepAchivLib, starsRateShowed, _adManager, inventory, _botDowngrade);
STORED(BlackMarketSave, itemType, idValue, step, hintHas, hintNeed);
