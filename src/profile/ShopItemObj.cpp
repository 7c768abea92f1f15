#include "profile/ShopItemObj.h"

#include "app/Constants.h"
#include "app/GameConfig.h"
#include "engine/core/Templates.h"
#include "engine/storage/Texts.h"
#include "profile/LootBoxLibrary.h"
#include "profile/PlayerScript.h"
#include "profile/ProfileServices.h"

static Inventory& Owned()
{
    return PlayerScript::playerScript().inventory();
}

static float Between(float low, float high, float share)
{
    return low + share * (high - low);
}

// ---------------------------------------------------------------------------------------------------------- every item

Color ShopItemObj::rarityColor() const
{
    return Constants::instance().GetRarityColor(int(m_rarity));
}

std::string ShopItemObj::itemNameTranslated() const
{
    return Texts::Get(itemName, "gears");
}

bool ShopItemObj::IsOwned() const
{
    return PlayerScript::IsBuyed(type, index, parentCar ? parentCar->index : -1);
}

bool ShopItemObj::IsUsed() const
{
    return PlayerScript::isUsed(type, index);
}

bool ShopItemObj::IsAlert() const
{
    return Owned().IsShowAlertForItem(*this);
}

Inventory::InventoryItem* ShopItemObj::GetSaveItem() const
{
    return Owned().GetItem(type, index);
}

int ShopItemObj::GetLevel() const
{
    const Inventory::InventoryItem* item = GetSaveItem();
    return item ? item->level : 0;
}

int ShopItemObj::GetPartsCount() const
{
    const Inventory::InventoryItem* item = GetSaveItem();
    return item ? item->cardsCount : 0;
}

int ShopItemObj::GetMaxLevel() const
{
    return LootBoxLibrary::instance().MaxLevel();
}

int ShopItemObj::NeedUpgradePartsCount() const
{
    return LootBoxLibrary::instance().GetCraftCount(IsOwned() ? GetLevel() : 0);
}

int ShopItemObj::NeedUpgradeCost() const
{
    return LootBoxLibrary::instance().GetCraftCost(GetLevel(), m_rarity);
}

bool ShopItemObj::IsGoldEnothToUpgrade() const
{
    return PlayerScript::playerScript().GetGold() >= NeedUpgradeCost();
}

bool ShopItemObj::IsCanUpgrade() const
{
    return !IsMaxLevel() && IsPartsEnothToUpgrade();
}

bool ShopItemObj::Upgrade()
{
    Inventory::InventoryItem* item = GetSaveItem();
    if (!item || !IsCanUpgrade())
        return false;
    PlayerScript& player = PlayerScript::playerScript();
    const int gold = NeedUpgradeCost();
    Owned().ConsumeCraftPart(*this, NeedUpgradePartsCount());
    player.BuyByGold(gold);
    ++item->level;
    // Power-ups and cars have a second level. For power-ups, it is the one that counts in rounds, and the only one that
    // timed upgrades raise.
    if (Inventory::PowerUp* powerUp = Owned().GetPowerUp(type, index))
        powerUp->upgradeLevel = std::max(powerUp->upgradeLevel, item->level);
    if (Inventory::OwnedCar* car = type == ShopItemTypes::car ? Owned().GetCar(index) : nullptr)
        car->customization.upgradeLvl = std::max(car->customization.upgradeLvl, item->level);
    player.AddRate(LootBoxLibrary::instance().GetXPReward(item->level, m_rarity));
    player.Save();
    return true;
}

void ShopItemObj::AddCards(int count)
{
    if (count <= 0)
        return;
    const bool isNew = !IsOwned();
    if (isNew)
        Recive();
    Inventory::InventoryItem* item = GetSaveItem();
    if (!item) // colours, and decals of a car that the player doesn't own, aren't stored
        return;
    item->cardsCount += count;
    if (isNew && type != ShopItemTypes::decal) // decals are mounted right after buying, so they need no badge
        Owned().AlertItemNew(*this);
    Owned().AlertItemAdd(*this);
}

// ---------------------------------------------------------------------------------------------------------------- cars

const Object* ShopModelObj::cachedItem() const
{
    const Object* found = FindTemplate(cachedItemRes.empty() ? ModelName() : cachedItemRes);
    if (!found)
        LogWarning("no model for ", itemName);
    return found;
}

float ShopCar::Power(int level) const
{
    return LootBoxLibrary::CalculatePower(m_rarity, m_league, level);
}

float ShopCar::GetCarParamValue(CarParam param, int level) const
{
    const Constants& range = Constants::instance();
    const float power = Power(level);
    switch (param)
    {
    case CarParam::Speed:
        return Between(range.CarSpeedMin, range.CarSpeedMax, speedCurve.At(power));
    case CarParam::Acceleration:
        return Between(range.CarAccelerationMin, range.CarAccelerationMax, accelerationCurve.At(power));
    case CarParam::Handling:
        return Between(range.CarHandlingMin, range.CarHandlingMax, handlingCurve.At(power));
    }
    return 0;
}

bool ShopCar::IsFullUpgrade() const
{
    return Owned().IsHaveCar(index) && Owned().GetCar(index)->IsFullUpgrade();
}

int ShopCar::GetLevelRequire() const
{
    return index == GameConfig::instance().GetInt("DiscontCarIndex") ? 1 : m_league;
}

void ShopCar::Recive()
{
    if (Owned().GetCar(index)) // the player already owns the car, but the catalogue has it disabled
        return;
    PlayerScript& player = PlayerScript::playerScript();
    Inventory::OwnedCar& car = Owned().cars.emplace_back(index);
    car.customization.usedColor = defaultColor;
    car.customization.boldWheels = boldWheel;
    car.customization.UpdatePerkList(index);

    player.data.isSpecialInAppCar = true;
    player.data.racesBeforeSpecialInApp = PlayerScriptData::kRacesBeforeShowSpecialOffer;
    ProfileServices::OfferChanged();
    if (index != 0)
        player.BotDowngrade();
    if (!decals.empty())
        decals[0].AddCards(1);
}

bool ShopDecal::IsUsed() const
{
    return parentCar && PlayerScript::playerScript().data.GetCarCustomization(parentCar->index).usedDecal == index;
}

Inventory::InventoryItem* ShopDecal::GetSaveItem() const
{
    Inventory::OwnedCar* car = parentCar ? Owned().GetCar(parentCar->index) : nullptr;
    return car ? car->GetCarPersonalItem(type, index) : nullptr;
}

void ShopDecal::Recive()
{
    if (Inventory::OwnedCar* car = parentCar ? Owned().GetCar(parentCar->index) : nullptr)
        car->AddCarItem(*this);
}

// ---------------------------------------------------------------------------------------------------- gears and wheels

static float Balance(ShopItemTypes type, ShopItemTypes strong, ShopItemTypes weak)
{
    const float lean = Constants::instance().gearDmgDurabBalance;
    return type == strong ? 2 - lean : type == weak ? lean : 1;
}

float ShopGear::GetDamage(int level) const
{
    const Constants& range = Constants::instance();
    const float power = LootBoxLibrary::CalculatePower(m_rarity, m_league, level);
    return Balance(type, ShopItemTypes::frontGear, ShopItemTypes::backGear) / 3 *
           Between(range.carRamPowerMin, range.carRamPowerMax, power);
}

float ShopGear::GetArmor(int level) const
{
    const Constants& range = Constants::instance();
    const float power = LootBoxLibrary::CalculatePower(m_rarity, m_league, level);
    return Balance(type, ShopItemTypes::backGear, ShopItemTypes::frontGear) / 3 *
           Between(range.carDurabilityMin, range.carDurabilityMax, power) * 0.8f;
}

float ShopGear::GetDamageForPlayer(int levelShift) const
{
    const Inventory::InventoryItem* item = GetSaveItem();
    return GetDamage(item ? item->level + levelShift : 0);
}

float ShopGear::GetArmorForPlayer(int levelShift) const
{
    const Inventory::InventoryItem* item = GetSaveItem();
    return GetArmor(item ? item->level + levelShift : 0);
}

bool ShopGear::IsAwaible() const
{
    return parentCar && parentCar->IsOwned() && Owned().GetCar(parentCar->index)->customization.upgradeLvl + 1 >= index;
}

void ShopGear::Recive()
{
    Owned().ReciveGear(*this);
}

std::string ShopWheel::GetMesh(bool isBold, bool isHQ) const
{
    const std::string& own = isBold ? (isHQ ? wheel_B_HQ : wheel_B_LQ) : (isHQ ? wheel_T_HQ : wheel_T_LQ);
    return own.empty() ? ModelName() : own;
}

float ShopWheel::Armor(int level) const
{
    const Constants& range = Constants::instance();
    const float power = LootBoxLibrary::CalculatePower(m_rarity, m_league, level);
    return Between(range.carDurabilityMin, range.carDurabilityMax, power) * 0.2f;
}

void ShopWheel::Recive()
{
    Owned().ReciveGear(*this);
}

// ----------------------------------------------------------------------------------------------------------- power-ups

float ShopPowerUp::GetAbility(int level) const
{
    const float power = LootBoxLibrary::CalculatePower(m_rarity, m_league, level);
    if (thirdParameterType != ThirdPowerUpParameter::damage)
        return Between(ability.x, ability.y, power);
    const Constants& range = Constants::instance();
    return std::trunc(ability.x * Between(range.carDurabilityMin, range.carDurabilityMax, power));
}

float ShopPowerUp::GetCooldown(int level) const
{
    const int band = level <= 0 ? 0 : level <= 3 ? 1 : level <= 7 ? 2 : 3;
    const bool growsOtherwise = ability != Vector2(0);
    return cooldown.x + float(growsOtherwise ? band : std::max(0, level)) * cooldown.y;
}

int ShopPowerUp::GetCount(int level) const
{
    return countOnStart + (level < 3 ? 0 : level < 6 ? 1 : 2);
}

PowerUpProfile ShopPowerUp::ProfileAtLevel(int level) const
{
    return {GetAbility(level), GetCooldown(level), GetCount(level)};
}

int ShopPowerUp::maxLevel() const
{
    return LootBoxLibrary::instance().MaxLevel();
}

bool ShopPowerUp::IsFullUpgrade() const
{
    const Inventory::PowerUp* item = Owned().GetPowerUp(type, index);
    return item && item->IsFullUpgrade();
}

void ShopPowerUp::Recive()
{
    Owned().RecivePowerUp(*this);
}

#define OF_EVERY_ITEM                                                                                                  \
    itemName, shopIconRes, shopIconSecondRes, description, enabled, showInShopIndex, perks, m_rarity, m_league, written
DESCRIBE_RECORD(ShopCar, OF_EVERY_ITEM, cachedItemRes, boldWheel, upgradeCostMultipler, carNameSpriteRes, defaultColor,
                inShopScale, speedCurve, accelerationCurve, handlingCurve, decals);
DESCRIBE_RECORD(ShopGear, OF_EVERY_ITEM, cachedItemRes);
DESCRIBE_RECORD(ShopWheel, OF_EVERY_ITEM, wheel_B_HQ, wheel_B_LQ, wheel_T_HQ, wheel_T_LQ);
DESCRIBE_RECORD(ShopDecal, OF_EVERY_ITEM, _buyCost, color);
DESCRIBE_RECORD(ShopColor, OF_EVERY_ITEM, color);
DESCRIBE_RECORD(ShopPowerUp, OF_EVERY_ITEM, thirdParameterType, left, ability, cooldown, countOnStart,
                shopItemColoredSprite);
DESCRIBE_CHECK(ShopCar, speedCurve, Within<0, 1>);
DESCRIBE_CHECK(ShopCar, accelerationCurve, Within<0, 1>);
DESCRIBE_CHECK(ShopCar, handlingCurve, Within<0, 1>);
DESCRIBE_CHECK(ShopCar, inShopScale, Within<0.1, 10>);
DESCRIBE_CHECK(ShopPowerUp, countOnStart, Within<1, 100>);
DESCRIBE_RECORD(Booster, boosterType, sprite, itemName, itemDescription, value);
