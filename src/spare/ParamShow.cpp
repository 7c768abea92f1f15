#include "spare/ParamShow.h"

#include "engine/core/Clock.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "garage/BoxholdCarController.h"
#include "garage/ClickCommands.h"
#include "garage/DromvexShopController.h"
#include "garage/GarageItems.h"
#include "profile/Library.h"
#include "profile/LootBoxLibrary.h"
#include "profile/PlayerScript.h"
#include "spare/ItemShowers.h"

using namespace Boxhold;

static const ShopItemObj* LookedAt()
{
    return BoxholdUI::ClickCommands::selectedObj();
}

static const ShopCar& Car(int index)
{
    return Library::instance().GetCar(index);
}

void UI_ParamShowBasic::OnCreated()
{
    DromvexShopController::onCarChanged.Add(this, &UI_ParamShowBasic::SetTargetCar);
    DromvexShopController::onCarCustomizationChanged.Add(this, &UI_ParamShowBasic::Refresh);
    DromvexShopController::onSelectObject.Add(this, &UI_ParamShowBasic::OnSelectGear);
}

void UI_ParamShowBasic::Refresh()
{
    if (DromvexShopController::instance)
        SetTargetCar(DromvexShopController::instance->selectedCar());
}

void UI_ParamShowBasic::OnSelectGear(const ShopItemObj* obj)
{
    if (obj && (IsGear(obj->type) || IsPowerUp(obj->type) || obj->type == ShopItemTypes::wheels))
        Refresh();
}

void UI_ParamShowBasic::SetTargetCar(int indx)
{
    currentCarIndx = indx;
    changeR.Stop();
    if (IsRunning() && indx >= 0)
        changeR = StartRoutine(ChangeVal());
}

Routine UI_ParamShowBasic::ChangeVal()
{
    constexpr float changeTime = 0.2f; // seconds, if the frame rate equals the physics rate
    co_yield NextFrame();
    UpdateTargetValue();
    const float step = (targetValue - curValue) / changeTime * Clock::Step;
    SetVisualValue();
    while (curValue != targetValue)
    {
        curValue += step;
        if (step == 0 || (curValue > targetValue) == (step > 0))
            curValue = targetValue;
        SetVisualValue();
        if (curValue != targetValue)
            co_yield NextFrame();
    }
}

// ------------------------------------------------------------------------------------------------------------- numbers
void UI_ParamShowNumeric::Compare(float shown, float own)
{
    targetValue = shown;
    valueText->color = own > shown ? colorLess : own < shown ? colorMore : colorEqual;
}

void UI_ParamShowNumeric::SetVisualValue()
{
    valueText->SetText(GarageItems::Decimal(curValue, digits) + BoxholdUI::PowerUpLine::AddSeconds(isTime));
}

void UI_ParamShowNumeric::UpdateTargetValue()
{
    isTime = false;
    digits = 0;
    if (param >= ShopNumberParam::powerUpAbil)
    {
        const ShopItemObj *item = LookedAt(), *worn = item ? GarageItems::InUse(item->type) : nullptr;
        if (!worn || !IsPowerUp(item->type))
            return;
        const auto &looked = static_cast<const ShopPowerUp&>(*item), &own = static_cast<const ShopPowerUp&>(*worn);
        if (param == ShopNumberParam::powerUpAmmo)
            return Compare(float(looked.GetCount(item->GetLevel())), float(own.GetCount(worn->GetLevel())));
        if (param == ShopNumberParam::powerUpAbil)
            return Compare(targetValue, 0);
        isTime = true;
        digits = 1;
        return Compare(looked.GetCooldown(item->GetLevel()), own.GetCooldown(worn->GetLevel()));
    }
    const BoxholdCarController& room = BoxholdCarController::instance();
    if (!room.currentCar())
        return;
    PlayerScriptData& data = PlayerScript::playerScript().data;
    const CarCustomization &shown = room.currentCustomization, own = data.GetCurrentCarCustomization();
    if (param == ShopNumberParam::power)
        return Compare(shown.GetGearsPower(), own.GetGearsPower());
    if (param == ShopNumberParam::heath)
        return Compare(shown.GetGearsArmor(), own.GetGearsArmor());
    const int line = int(param) - int(ShopNumberParam::speed);
    constexpr float scales[] = {4, 10, 100}; // the same scales as in the rest of the garage
    Compare(Car(currentCarIndx).GetCarParamValue(CarParam(line), shown.upgradeLvl) * scales[line],
            Car(data.currentCar).GetCarParamValue(CarParam(line), own.upgradeLvl) * scales[line]);
}

void UI_ParamShowNumericGears::UpdateTargetValue()
{
    const ShopItemObj *item = LookedAt(), *worn = item ? GarageItems::InUse(item->type) : nullptr;
    const auto value = [this](const ShopItemObj& one) -> float
    {
        if (one.type == ShopItemTypes::wheels)
            return param == ShopNumberParam::heath ? static_cast<const ShopWheel&>(one).Armor(one.GetLevel()) : 0;
        if (!IsGear(one.type))
            return 0;
        const ShopGear& gear = static_cast<const ShopGear&>(one);
        return param == ShopNumberParam::power ? gear.GetDamage(one.GetLevel()) : gear.GetArmor(one.GetLevel());
    };
    if (worn)
        Compare(value(*item), value(*worn));
    else
        Compare(0, 0);
}

void UI_ParamShowNumericPowerUpAbil::UpdateTargetValue()
{
    const ShopItemObj *item = LookedAt(), *worn = item ? GarageItems::InUse(item->type) : nullptr;
    if (!worn || !IsPowerUp(item->type))
        return;
    const auto &looked = static_cast<const ShopPowerUp&>(*item), &own = static_cast<const ShopPowerUp&>(*worn);
    using Kind = ShopPowerUp::ThirdPowerUpParameter;
    const Kind kind = looked.thirdParameterType;
    isTime = kind == Kind::lifetime;
    digits = isTime ? 1 : 0;
    titleText->SetKey(BoxholdUI::PowerUpLine::NameOf(kind));
    abilTypeIcon->sprite = kind == Kind::damage ? dmgSp : kind == Kind::ability ? abilSp : timeSp;
    const float shown = looked.GetAbility(item->GetLevel());
    Compare(shown, own.thirdParameterType == kind ? own.GetAbility(worn->GetLevel()) : shown);
}

// ------------------------------------------------------------------------------------------------------------ diagrams
void UI_ParamShowRadial::UpdateTargetValue()
{
    const ShopCar& car = Car(currentCarIndx);
    const int highest = LootBoxLibrary::instance().MaxLevel(), now = car.GetLevel();
    const int level = paramMode == ShopRadialParamMode::current ? now
                      : paramMode == ShopRadialParamMode::next  ? std::min(now + 1, highest)
                                                                : highest;
    targetValue = LootBoxLibrary::CalculatePower(car.rarity(), car.league(), level);
}

void UI_ParamShowRadial::SetVisualValue()
{
    diagram->fill = (curValue + 0.1f) / 1.1f; // not empty for the weakest car
}

void BoxholdUI::ParamFiller::SetVales(float now, float up, float max)
{
    was = target;
    target = {now, up, max};
    anim.Stop();
    anim = StartRoutine(AnimateChange());
}

Routine BoxholdUI::ParamFiller::AnimateChange()
{
    co_yield NextFrame();
    for (float t = 0; t < 1;)
    {
        t += Clock::FrameTime();
        const Vector3 value = Lerp(was, target, t);
        nowImg->fill = value.x;
        upgradeImg->fill = value.y;
        maxImg->fill = value.z;
        co_yield NextFrame();
    }
}

// --------------------------------------------------------------------------------------------------------------- texts
void BoxholdUI::ItemParamText::OnEnabled()
{
    DromvexShopController::onSelectObject.Add(this, &ItemParamText::Follow);
    Follow(LookedAt());
}

void BoxholdUI::ItemParamText::OnDisabled()
{
    DromvexShopController::onSelectObject.RemoveAll(this);
}

void BoxholdUI::ItemParamText::Follow(const ShopItemObj* item)
{
    if (item)
        OnSelectItem(*item);
}

std::string BoxholdUI::ItemRateString::Rating(int points)
{
    return Join(Texts::Get("ID_rate", "MainMenu"), " ", points);
}

void BoxholdUI::ItemRateString::OnSelectItem(const ShopItemObj& item)
{
    const int level = item.GetLevel();
    const std::string name = item.itemNameTranslated();
    Owner().Get<Text>()->SetText(level > 0 ? Join(name, "+", level) : name);
}

const ShopGear& BoxholdUI::GearsPowerShift::GearOnCar(ShopItemTypes slot)
{
    return static_cast<const ShopGear&>(*GarageItems::InUse(slot)); // never null: a gear is always equipped
}

void BoxholdUI::GearsPowerShift::OnSelectItem(const ShopItemObj& item)
{
    arm->SetText("");
    dmg->SetText("");
    if (!IsGear(item.type))
        return;
    const auto& looked = static_cast<const ShopGear&>(item);
    const ShopGear& mounted = GearOnCar(item.type);
    // If the mounted gear can be upgraded, the selected one is compared one level higher.
    const int shift = mounted.IsCanUpgrade();
    Show(*arm, looked.GetArmorForPlayer(shift), mounted.GetArmor(mounted.GetLevel()));
    Show(*dmg, looked.GetDamageForPlayer(shift), mounted.GetDamage(mounted.GetLevel()));
}

void BoxholdUI::GearsPowerShift::Show(Text& text, float now, float own) const
{
    if (now == own)
        return;
    text.color = now > own ? greenCol : redCol;
    text.SetText(Join(now > own ? "+" : "-", std::lround(std::abs(now - own))));
}

DESCRIBE(UI_ParamShowBasic, Component);
DESCRIBE(UI_ParamShowNumeric, UI_ParamShowBasic, param, colorEqual, colorLess, colorMore, valueText);
DESCRIBE(UI_ParamShowNumericGears, UI_ParamShowNumeric);
DESCRIBE(UI_ParamShowNumericPowerUpAbil, UI_ParamShowNumeric, titleText, abilTypeIcon, timeSp, dmgSp, abilSp);
DESCRIBE(UI_ParamShowRadial, UI_ParamShowBasic, diagram, paramMode);
using namespace BoxholdUI;
DESCRIBE(ItemParamText, Component);
DESCRIBE(ItemRateString, ItemParamText);
DESCRIBE(GearsPowerShift, ItemParamText, arm, dmg, redCol, greenCol);
DESCRIBE(ParamFiller, Component, nowImg, upgradeImg, maxImg);
