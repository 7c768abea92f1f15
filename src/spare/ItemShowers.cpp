#include "spare/ItemShowers.h"

#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "garage/DromvexShopController.h"
#include "garage/GarageItems.h"
#include "garage/UI_ShopItemInfo.h"
#include "profile/Inventory.h"
#include "profile/LootBoxLibrary.h"
#include "profile/PlayerScript.h"
#include "spare/UI_JunkYardWindow.h"

using namespace BoxholdUI;
using Boxhold::DromvexShopController;
using Third = ShopPowerUp::ThirdPowerUpParameter;

// Returns a number in its shortest form, with a decimal comma: "1,5".
static std::string General(float value)
{
    std::string number = Join(value);
    std::ranges::replace(number, '.', ',');
    return number;
}

// --------------------------------------------------------------------------------------------------------- item window
void ItemParamLineShower::OnCreated()
{
    UI_ShopItemInfo::onSetItem.Add(this, [this](const ShopItemObj* item) { CheckState(*item); });
}

bool ItemParamLineShower::IsNeedToShow(const ShopItemObj& item) const
{
    return IsGear(item.type)                    ? gear
           : IsPowerUp(item.type)               ? powerUp
           : item.type == ShopItemTypes::car    ? car
           : item.type == ShopItemTypes::decal  ? decal
           : item.type == ShopItemTypes::color  ? color
           : item.type == ShopItemTypes::wheels ? wheels
                                                : false;
}

void ItemParamLineShower::CheckState(const ShopItemObj& item)
{
    Owner().SetActive(IsNeedToShow(item));
}

void ItemLineShower::Show(Text& text, Shape& back, const std::string& value, const std::string& gain) const
{
    back.color = gain.empty() ? backColorNorm : backColorAdd;
    text.SetText(gain.empty() ? value : Join(value, "<color=green>", gain, "</color>"));
}

// The texts show both values as whole numbers, and the gain has to match them.
static std::string Gain(float now, float next)
{
    const int more = int(next) - int(now);
    return more > 0 ? Join("+", more) : "";
}

void UI_ShopItemInfoCars::CheckState(const ShopItemObj& item)
{
    ItemParamLineShower::CheckState(item);
    const auto* shown = dynamic_cast<const ShopCar*>(&item);
    if (!shown)
        return;
    const int level = item.GetLevel(), next = level + item.IsPartsEnothToUpgrade();
    const auto show = [&](Text& text, Shape& back, CarParam param, float scale)
    {
        const auto value = [&](int at) { return std::nearbyint(shown->GetCarParamValue(param, at) * scale); };
        Show(text, back, Join(int(value(level))), Gain(value(level), value(next)));
    };
    show(*speedText, *backSpeed, CarParam::Speed, 4);
    show(*accelerationText, *backAcceleration, CarParam::Acceleration, 10);
    show(*handlingText, *backHandling, CarParam::Handling, 100);
}

void UI_ShopItemInfoGears::CheckState(const ShopItemObj& item)
{
    ItemParamLineShower::CheckState(item);
    const int level = item.GetLevel(), next = level + item.IsPartsEnothToUpgrade();
    const auto show = [&](Text& text, Shape& back, float now, float then)
    { Show(text, back, Join(int(now)), Gain(now, then)); };
    if (const auto* wheel = dynamic_cast<const ShopWheel*>(&item))
    {
        show(*durabText, *backDurab, wheel->Armor(level), wheel->Armor(next));
        show(*dmgText, *backDmg, 0, 0);
    }
    else if (const auto* shown = dynamic_cast<const ShopGear*>(&item))
    {
        show(*durabText, *backDurab, shown->GetArmor(level), shown->GetArmor(next));
        show(*dmgText, *backDmg, shown->GetDamage(level), shown->GetDamage(next));
    }
}

void UI_ShopItemInfoWeapons::CheckState(const ShopItemObj& item)
{
    ItemParamLineShower::CheckState(item);
    const auto* weapon = dynamic_cast<const ShopPowerUp*>(&item);
    if (!weapon)
        return;
    const Third third = weapon->thirdParameterType;
    const int digits = third == Third::damage ? 0 : 1;
    const std::string suffix = PowerUpLine::AddSeconds(third == Third::lifetime);
    firstParamName->SetKey(PowerUpLine::NameOf(third));
    powerUpParamIcon->sprite = third == Third::damage ? dmgSprt : third == Third::ability ? pwrSprt : timSprt;

    const int level = item.GetLevel();
    const PowerUpProfile now = weapon->ProfileAtLevel(level),
                         next = weapon->ProfileAtLevel(level + item.IsPartsEnothToUpgrade());
    const float more = next.ability - now.ability, sooner = now.cooldown - next.cooldown;
    const std::string ability = GarageItems::Decimal(now.ability, digits);
    Show(*powerText, *backPower, more > 0 ? ability : ability + suffix,
         more > 0 ? Join("+", GarageItems::Decimal(more, digits), suffix) : "");
    Show(*countText, *backCount, Join(now.count), Gain(float(now.count), float(next.count)));
    Show(*reloadText, *backReload,
         sooner > 0 ? General(now.cooldown) : GarageItems::Decimal(now.cooldown, 1) + PowerUpLine::AddSeconds(true),
         sooner > 0 ? Join("-", General(sooner), PowerUpLine::AddSeconds(true)) : "");
}

// ---------------------------------------------------------------------------------------------------- garage selection
void ShopItemParamShower::OnCreated()
{
    ItemParamLineShower::OnCreated();
    DromvexShopController::onSelectObject.Add(this, &ShopItemParamShower::Follow);
}

void ShopItemParamShower::OnEnabled()
{
    if (DromvexShopController::instance)
        Follow(DromvexShopController::instance->selectedObject());
}

void ShopItemParamShower::Follow(const ShopItemObj* item)
{
    if (item)
        SetTargetItem(*item);
}

void PartsShower::OnCreated()
{
    ShopItemParamShower::OnCreated();
    UI_JunkYardWindow::onShow.Add(this, &PartsShower::HideParticles);
    UI_JunkYardWindow::onHide.Add(this, &PartsShower::ShowParticles);
}

bool PartsShower::IsNeedToShow(const ShopItemObj& item) const
{
    const bool isComplete = item.type == ShopItemTypes::decal && item.IsOwned(); // decals have no levels
    return !isComplete && ShopItemParamShower::IsNeedToShow(item);
}

void PartsShower::SetTargetItem(const ShopItemObj& item)
{
    const int parts = item.GetPartsCount(), needed = item.NeedUpgradePartsCount();
    fullStack->SetActive(parts >= needed);
    filler->color = parts < needed ? colorNotFull : colorFull;
    filler->fill = needed > 0 ? Clamp01(float(parts) / float(needed)) : 1;
    countText->SetText(Join(parts, "/", needed));
}

void RewardXPforCraft::SetTargetItem(const ShopItemObj& item)
{
    const int level = item.IsOwned() ? item.GetLevel() + 1 : 1;
    descriptionText->SetText(item.type == ShopItemTypes::decal
                                 ? ""
                                 : Join("+ ", LootBoxLibrary::instance().GetXPReward(level, item.rarity()), " XP"));
}

bool UI_PerkDescription::IsNeedToShow(const ShopItemObj& item) const
{
    return !item.perks.empty() && ShopItemParamShower::IsNeedToShow(item);
}

void UI_PerkDescription::SetTargetItem(const ShopItemObj& item)
{
    if (!item.perks.empty())
        descriptionText->SetText(item.perks.front().GetTextDescription());
}

void PowerUpDescriptionText::SetTargetItem(const ShopItemObj& item)
{
    descriptionText->SetText(Texts::Get(item.description, sheet));
}

// ----------------------------------------------------------------------------------------------------------- power-ups
const char* PowerUpLine::NameOf(Third parameter)
{
    return parameter == Third::damage    ? "ID_sh2_info_damage"
           : parameter == Third::ability ? "ID_sh2_info_power"
                                         : "ID_sh2_info_time";
}

std::string PowerUpLine::AddSeconds(bool on)
{
    return on ? Join("<size=40>", Texts::Get("ID_weapons_upgrade_sec"), "</size>") : "";
}

void PowerUpLine::SetValues(const std::string& now, const std::string& will, bool isTime, const std::string& icon)
{
    if (!icon.empty())
        iconSprite->sprite = icon;
    nowValue->SetText(now + AddSeconds(isTime));
    if (!will.empty())
        willValue->SetText(will + AddSeconds(isTime));
}

void PowerUpsStatUp::SetVals(float value, bool isUp, bool isTime)
{
    bg->color = isUp ? enableCol : disableCol;
    upArrow->SetActive(isUp);
    txtVal->SetText(General(value) + PowerUpLine::AddSeconds(isTime));
}

void PowerUpParamsShopwer::OnEnabled()
{
    ShopItemParamShower::OnEnabled();
    headers->SetActive(true);
}

void PowerUpParamsShopwer::OnDisabled()
{
    headers->SetActive(false);
    ups->SetActive(false);
}

void PowerUpParamsShopwer::SetTargetItem(const ShopItemObj& item)
{
    const auto* weapon = dynamic_cast<const ShopPowerUp*>(&item);
    if (!weapon)
        return;
    const Third third = weapon->thirdParameterType;
    const bool isTime = third == Third::lifetime;
    firstParamName->SetKey(PowerUpLine::NameOf(third));
    mainParamIcon->sprite = third == Third::ability ? power : third == Third::damage ? damage : lifetime;
    const Inventory::PowerUp* own = PlayerScript::playerScript().inventory().GetPowerUp(item.type, item.index);
    const int level = own ? own->upgradeLevel : 0;
    const PowerUpProfile now = weapon->ProfileAtLevel(level), next = weapon->ProfileAtLevel(level + 1);
    SetCurrentLine(now, isTime);
    ups->SetActive(item.isUsed() && level < weapon->maxLevel());
    if (!ups->IsSwitchedOn())
        return;
    main->SetVals(next.ability, next.ability > now.ability, isTime);
    count->SetVals(float(next.count), next.count > now.count, false);
    time->SetVals(next.cooldown, next.cooldown < now.cooldown, true);
}

void PowerUpParamsShopwer::SetCurrentLine(const PowerUpProfile& line, bool isTime)
{
    firstParNow->SetText(General(line.ability) + PowerUpLine::AddSeconds(isTime));
    countNow->SetText(Join(line.count));
    delayNow->SetText(General(line.cooldown) + PowerUpLine::AddSeconds(true));
}

DESCRIBE(ItemParamLineShower, Component, gear, car, decal, color, wheels, powerUp);
DESCRIBE(ItemLineShower, ItemParamLineShower, backColorNorm, backColorAdd);
DESCRIBE(UI_ShopItemInfoCars, ItemLineShower, speedText, accelerationText, handlingText, backSpeed, backAcceleration,
         backHandling);
DESCRIBE(UI_ShopItemInfoGears, ItemLineShower, dmgText, durabText, backDmg, backDurab);
DESCRIBE(UI_ShopItemInfoWeapons, ItemLineShower, firstParamName, powerUpParamIcon, dmgSprt, pwrSprt, timSprt, powerText,
         countText, reloadText, backPower, backCount, backReload);
DESCRIBE(ShopItemParamShower, ItemParamLineShower);
DESCRIBE(PartsShower, ShopItemParamShower, filler, countText, fullStack, colorFull, colorNotFull);
DESCRIBE(RewardXPforCraft, ShopItemParamShower, descriptionText);
DESCRIBE(UI_PerkDescription, ShopItemParamShower, descriptionText);
DESCRIBE(PowerUpDescriptionText, ShopItemParamShower, descriptionText, sheet);
DESCRIBE(PowerUpsStatUp, Component, bg, upArrow, txtVal, enableCol, disableCol);
DESCRIBE(PowerUpParamsShopwer, ShopItemParamShower, headers, ups, firstParamName, firstParNow, countNow, delayNow, main,
         count, time, mainParamIcon, damage, lifetime, power);
