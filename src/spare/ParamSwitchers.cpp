#include "spare/ParamSwitchers.h"

#include "engine/interface/Text.h"
#include "garage/BoxholdCarController.h"
#include "garage/DromvexShopController.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"

using namespace Boxhold;

static Inventory::OwnedCar* Owned(int carIndex)
{
    return PlayerScript::playerScript().inventory().GetCar(carIndex);
}

void UI_SwitcherBasic::OnCreated()
{
    DromvexShopController::onCarChanged.Add(this, [this](int indx) { SetTargetCar(indx); });
}

void UI_SwitcherBasic::UpdateVisual()
{
    valueText->SetText(Join(nowParamValue + isIncrementOnVisual));
}

bool UI_SwitcherBasic::IsShownFor(int indx)
{
    currentCar = indx;
    const bool isOwned = Owned(indx);
    Owner().SetActive(isOwned);
    return isOwned;
}

void UI_SwitcherBasic::Step(bool isIncrement, int count, const std::vector<const ShopItemObj*>* items)
{
    for (int value = nowParamValue;;)
    {
        value += isIncrement ? 1 : -1;
        if (value < 0 || value >= count)
            return;
        if (items && !(*items)[std::size_t(value)]->IsOwned())
            continue;
        nowParamValue = value;
        return;
    }
}

void UI_SwitcherBasic::Changed(const CarCustomization* loadout)
{
    if (Inventory::OwnedCar* car = Owned(currentCar); car && loadout)
        car->customization = *loadout;
    PlayerScript::playerScript().Save();
    UpdateVisual();
    if (isNeedToRespawnCar)
        BoxholdCarController::instance().ShowCar(currentCar);
    DromvexShopController::CarChanged(currentCar);
}

// ---------------------------------------------------------------------------------------------------------- one number
void UI_ParamSwitcher::SetTargetCar(int indx)
{
    if (!IsShownFor(indx))
        return;
    nowParamValue = Owned(indx)->customization.ToArray().at(std::size_t(paramIndex));
    UpdateVisual();
}

static std::vector<const ShopItemObj*> ListOf(ShopItemTypes type)
{
    const auto& all = Library::instance().GetShopItemsByType(type);
    return {all.begin(), all.end()};
}

void UI_ParamSwitcher::MoveParam(bool isIncrement)
{
    Inventory::OwnedCar* car = Owned(currentCar);
    if (!car)
        return;
    constexpr ShopItemTypes kinds[] = {ShopItemTypes::frontGear, ShopItemTypes::sideGear, ShopItemTypes::backGear,
                                       ShopItemTypes::decal,     ShopItemTypes::color,    ShopItemTypes::error,
                                       ShopItemTypes::wheels};
    const ShopItemTypes kind = paramIndex < int(std::size(kinds)) ? kinds[paramIndex] : ShopItemTypes::error;
    std::vector<const ShopItemObj*> items;
    if (kind == ShopItemTypes::decal)
        for (const ShopDecal& decal : Library::instance().GetCar(currentCar).decals)
            items.push_back(&decal);
    else if (kind != ShopItemTypes::error)
        items = ListOf(kind);
    constexpr int boldWheels = 5;
    const int count = !items.empty()             ? std::min(int(items.size()), maxParamVal + 1)
                      : paramIndex == boldWheels ? 2
                                                 : 1 + std::min(maxParamVal, car->level);
    Step(isIncrement, count, items.empty() ? nullptr : &items);
    CarCustomization::Array values = car->customization.ToArray();
    values.at(std::size_t(paramIndex)) = nowParamValue;
    const CarCustomization changed(values);
    Changed(&changed);
}

// -------------------------------------------------------------------------------------------------------------- decals
void UI_ParamSwitcherDecal::SetTargetCar(int indx)
{
    if (!IsShownFor(indx))
        return;
    nowParamValue = Owned(indx)->customization.usedDecal;
    UpdateVisual();
}

void UI_ParamSwitcherDecal::MoveParam(bool isIncrement)
{
    Inventory::OwnedCar* car = Owned(currentCar);
    if (!car)
        return;
    std::vector<const ShopItemObj*> decals;
    for (const ShopDecal& decal : Library::instance().GetCar(currentCar).decals)
        decals.push_back(&decal);
    Step(isIncrement, int(decals.size()), &decals);
    CarCustomization changed = car->customization;
    changed.usedDecal = nowParamValue;
    Changed(&changed);
}

// ----------------------------------------------------------------------------------------- wheels, paint and power-ups
int* UI_ParamSwitcherWheel::Equipped() const
{
    PlayerScriptData& data = PlayerScript::playerScript().data;
    return itemType == ShopItemTypes::powerUpFire   ? &data.weaponSkill
           : itemType == ShopItemTypes::powerUpDrop ? &data.dropSkill
           : itemType == ShopItemTypes::powerUpBuff ? &data.supportSkill
                                                    : nullptr;
}

void UI_ParamSwitcherWheel::SetTargetCar(int indx)
{
    const bool isOnCar = itemType == ShopItemTypes::wheels || itemType == ShopItemTypes::color;
    if (!isOnCar && !Equipped())
    {
        LogError("Unsupported itemType ", Owner().Name(), "\t", int(itemType));
        return Owner().SetActive(false);
    }
    if (!IsShownFor(indx))
        return;
    if (array.empty())
        for (const ShopItemObj* item : Library::instance().GetShopItemsByTypeFiltered(itemType))
            array.push_back(item);
    const int used = isOnCar ? Owned(indx)->customization.GetIndexByType(itemType) : *Equipped();
    const auto place = std::ranges::find(array, used, &ShopItemObj::index);
    nowParamValue = place == array.end() ? 0 : int(place - array.begin());
    UpdateVisual();
}

void UI_ParamSwitcherWheel::MoveParam(bool isIncrement)
{
    Inventory::OwnedCar* car = Owned(currentCar);
    if (!car || array.empty())
        return;
    Step(isIncrement, int(array.size()), &array);
    const ShopItemObj& chosen = *array[std::size_t(nowParamValue)];
    CarCustomization changed = car->customization;
    if (int* equipped = Equipped())
        *equipped = chosen.index;
    else
        changed.SetItemCustomization(chosen);
    Changed(&changed);
}

DESCRIBE(UI_SwitcherBasic, Component, valueText, isIncrementOnVisual, isNeedToRespawnCar, MoveParam);
DESCRIBE(UI_ParamSwitcher, UI_SwitcherBasic, paramIndex);
DESCRIBE(UI_ParamSwitcherDecal, UI_SwitcherBasic);
DESCRIBE(UI_ParamSwitcherWheel, UI_SwitcherBasic, itemType);
