#include "spare/ItemStatePanel.h"

#include "app/MoneyFormater.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "garage/DromvexShopController.h"
#include "profile/PlayerScript.h"
#include "profile/ShopItemObj.h"

using namespace BoxholdUI;

// Returns null if the player doesn't own the car.
static const Inventory::OwnedCar* ShownCar()
{
    return PlayerScript::playerScript().inventory().GetCar(Boxhold::DromvexShopController::instance->selectedCar());
}

// -------------------------------------------------------------------------------------------------- rules by item type
void ItemStatePanel::SetImproved(const ShopItemObj& item, bool isInUse, bool isFull)
{
    const int cost = item.NeedUpgradeCost();
    SetHeader(item.IsOwned() ? HeaderState::avaible : HeaderState::unavaible);
    if (!item.IsOwned())
        return SetShownButtn(moreLoot.Get());
    if (isInUse && !isFull && cost > 0)
        SetPrice(cost);
    SetShownButtn(!isInUse ? useBtn.Get() : isFull ? onUseBtn.Get() : cost > 0 ? upgradeBtn.Get() : moreLoot.Get());
}

void ItemStatePanel::SetCar(const ShopCar& car)
{
    SetImproved(car, PlayerScript::playerScript().data.currentCar == car.index, car.IsFullUpgrade());
}

void ItemStatePanel::SetWeapon(const ShopPowerUp& weapon)
{
    SetImproved(weapon, weapon.isUsed(), weapon.IsFullUpgrade());
}

void ItemStatePanel::SetGear(const ShopGear& gear)
{
    const Inventory::OwnedCar* car = ShownCar();
    const bool isThere = car && (gear.IsOwned() || gear.IsAwaible());
    SetHeader(isThere ? HeaderState::avaible : HeaderState::unavaible);
    if (!isThere)
        return SetShownButtn(nullptr);
    const CarCustomization worn = PlayerScript::playerScript().data.GetCarCustomization(car->index);
    SetShownButtn(!gear.IsOwned()                                ? buyBtn.Get()
                  : worn.GetIndexByType(gear.type) == gear.index ? onUseBtn.Get()
                                                                 : useBtn.Get());
}

void ItemStatePanel::SetWheels(const ShopWheel& wheels)
{
    const bool isOwned = wheels.IsOwned();
    SetHeader(isOwned ? HeaderState::avaible : HeaderState::unavaible);
    SetShownButtn(!isOwned ? moreLoot.Get() : ShownCar() ? useBtn.Get() : nullptr);
}

void ItemStatePanel::SetColor(const ShopColor& color)
{
    const Inventory::OwnedCar* car = ShownCar();
    if (!car)
        SetHeader(HeaderState::unavaible);
    SetShownButtn(!car ? nullptr : car->customization.usedColor == color.index ? onUseBtn.Get() : recolorBtn.Get());
}

void ItemStatePanel::SetDecal(const ShopDecal& decal)
{
    const bool isOwned = decal.IsOwned(), hasCar = decal.parentCar && decal.parentCar->IsOwned();
    SetHeader(hasCar && isOwned ? HeaderState::avaible : HeaderState::unavaible);
    SetShownButtn(!hasCar ? nullptr : !isOwned ? moreLoot.Get() : decal.isUsed() ? onUseBtn.Get() : useBtn.Get());
}

// -------------------------------------------------------------------------------------------------- parts of the panel
void ItemStatePanel::HideAll()
{
    topRate->SetActive(false);
    topLocked->SetActive(false);
}

void ItemStatePanel::SetHeader(HeaderState state)
{
    topRate->SetActive(state != HeaderState::unavaible);
    topLocked->SetActive(state == HeaderState::unavaible);
}

void ItemStatePanel::SetShownButtn(const Object* btnToShow)
{
    for (const Ref<Object>& button :
         {buyBtn, useBtn, recolorBtn, craftBtn, upgradeBtn, onUseBtn, lockedBtn, moreLoot, lockedByLvl})
        if (button)
            button->SetActive(button == btnToShow);
}

void ItemStatePanel::SetPrice(int price)
{
    const bool isPoor = PlayerScript::playerCoins() < price;
    for (const PriceButton& button : priceButtns)
    {
        button.text->SetText(MoneyFormater::IntToMoneyString(price));
        button.back->color = isPoor ? Color::Hex(0xFF0000) : Color::Hex(0x00C51A);
    }
}

DESCRIBE_RECORD(PriceButton, text, back);
DESCRIBE(ItemStatePanel, Component, topRate, topLocked, buyBtn, useBtn, recolorBtn, craftBtn, upgradeBtn, onUseBtn,
         lockedBtn, moreLoot, lockedByLvl, priceButtns);
