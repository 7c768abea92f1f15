// The item strip of the older garage. Cars are shown one at a time, with arrows.
#include "engine/interface/Rectangle.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "garage/CameraShopRotator.h"
#include "garage/GarageItems.h"
#include "older/GarageWidgets.h"
#include "older/Gui.h"
#include "older/Infographics.h"
#include "older/ShopGUI_Item.h"
#include "older/ShopStrips.h"
#include "profile/PlayerScript.h"
#include "profile/ShopItemObj.h"

void ShopGUIControllerGamma::SelectShopItemCategory(ShopItemTypes type)
{
    ShopGUIController::SelectShopItemCategory(type);
    for (const Ref<Object>& arrow : Arrows)
        arrow->SetActive(!IsPowerUp(type));
    HideAllAirBtns(airGUIfirstItem != ShopItemTypes::powerUpFire && type != ShopItemTypes::car &&
                   type != ShopItemTypes::special);
}

void ShopGUIControllerGamma::SelectShopCameraRotatorCategory(int preset)
{
    ShopController::instance()->cameraRotator->RotateTo(preset, /*isShiftOnly*/ false, 2);
}

void ShopGUIControllerGamma::ShowShopItemsAtContent(const Items& items)
{
    if (items.empty())
        return;
    constexpr float wide = 240, margin = 110; // units
    const float count = float(items.size()), room = Rectangle::Of(shopScrollView->Owner()).Width();
    const bool isFew = IsPowerUp(items.front()->type) && wide * count <= room; // they fit without scrolling
    const float step = isFew ? wide : UI_ShopItemScroller::Tile;
    shopScrollView->horizontal = !isFew;
    shopItemsContent->SetSize({step * count + margin, shopItemsContent->SizeDelta().y});
    shopItemsContent->SetAnchoredX(0);
    for (const ShopItemObj* item : items)
        AddTile(*item, {step * float(shopItems.size()) + 10, 0}, currentCategory != ShopItemTypes::car);
}

void ShopGUIControllerGamma::SetCurrentShopItem(const ShopItemObj* now, const ShopItemObj* was)
{
    ShopGUIController::SetCurrentShopItem(now, was);
    if (const auto* weapon = dynamic_cast<const ShopPowerUp*>(now))
        powerUpsUpgradePanel().SetValues(*weapon);
    if (const auto* car = dynamic_cast<const ShopCar*>(now))
    {
        carBuyPanel().SetValues(*car);
        p_selectCarPanel.instance().carName->SetText(car->itemNameTranslated());
    }
}

void ShopGUIControllerGamma::SelectCarNext()
{
    if (!shopItems.empty())
        ShopScrollerClick((ItemPosByIndex(lastSelected) + 1) % int(shopItems.size()));
}

void ShopGUIControllerGamma::SelectCarPrev()
{
    const int before = ItemPosByIndex(lastSelected) - 1;
    ShopScrollerClick(before < 0 ? int(shopItems.size()) - 1 : before);
}

void ShopGUIControllerGamma::CarUpgradeByCategory(int param)
{
    constexpr float chosen = 220, other = 190; // units
    ShopGUIController::CarUpgradeByCategory(param);
    for (std::size_t i = 0; i < carUpgradeButtons.size(); ++i)
    {
        Button& button = *carUpgradeButtons[i];
        button.interactable = int(i) != param;
        Rectangle::Of(button.Owner()).SetSize(Vector2(button.interactable ? other : chosen));
    }
    if (const Inventory::OwnedCar* car = PlayerScript::playerScript().GetCurrentCar())
        carUpgradePanel().SetValue(*car, param);
}

// --------------------------------------------------------------------------------------------------------------- marks
bool ShopGUIControllerGamma::checkCategories(const Items& mass)
{
    return std::ranges::any_of(mass, [level = PlayerScript::playerLevel()](const ShopItemObj* item)
                               { return item->enabled && item->lvlRequireForShop() <= level; });
}

void ShopGUIControllerGamma::checkAlert()
{
    if (AlertCategories.empty())
        return;
    using Types = ShopItemTypes;
    const auto has = [](Types type) { return checkCategories(GarageItems::ListOf(type)); };
    const bool isDecorOpen = airGUIfirstItem == Types::decal;
    const bool decals = has(Types::decal), colors = has(Types::color), wheels = has(Types::wheels),
               fire = has(Types::powerUpFire), drop = has(Types::powerUpDrop), buff = has(Types::powerUpBuff);
    const bool shown[] = {
        // Main menu: decoration, weapons, cars.
        isDecorOpen && (colors || decals || wheels),
        fire || drop,
        has(Types::car),
        // Decoration: decals, colours, wheels.
        isDecorOpen && decals,
        isDecorOpen && colors,
        isDecorOpen && wheels,
        // Weapons: fire, buff, drop.
        fire,
        buff,
        drop,
        // Decoration again, also while it is closed.
        decals || wheels,
    };
    for (std::size_t i = 0; i < std::min(AlertCategories.size(), std::size(shown)); ++i)
        AlertCategories[i]->SetActive(shown[i]);
}
