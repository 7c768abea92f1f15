// Buying and equipping in the older garage. Prices and actions are the same as in the newer one, except for discounted
// cars.
#include "app/AudioSystemManager.h"
#include "app/PluginsManagerTracker.h"
#include "engine/storage/Texts.h"
#include "garage/ClickCommands.h"
#include "garage/GarageItems.h"
#include "garage/InfoPanel.h"
#include "garage/UI_ReciveItemWindow.h"
#include "older/AirGUIController.h"
#include "older/Gui.h"
#include "older/ShopGUI_Item.h"
#include "older/SpecialMenu.h"
#include "older/UI_ConfirmWindow.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"

using namespace BoxholdUI;

// Called by the button in the right panel.
void ShopGUIController::UseSelected()
{
    const ShopItemObj* car = GarageItems::InUse(ShopItemTypes::car);
    if (isCarUpgradeMode >= 0)
        return car ? ItemButton::Do(*car) : void();
    const ShopItemObj* item = SelectedItem();
    if (!item)
        return;
    if (item == car)
        MainMenuUpgrade();
    else
        ItemButton::Do(*item);
}

// Called after something was bought, mounted or upgraded.
void ShopGUIController::ItemChanged()
{
    for (const Ref<ShopGUI_Item>& tile : shopItems)
        tile->Rebuild();
    if (isCarUpgradeMode >= 0)
        return CarUpgradeByCategory(isCarUpgradeMode);
    UpdateAirGUI();
    if (const ShopItemObj* item = SelectedItem())
        SetCurrentShopItem(item, GarageItems::InUse(currentCategory));
}

// -------------------------------------------------------------------------------------------------------- fixed prices
void ShopGUIController::BuyForFixedCost(const FullCost& price)
{
    const ShopItemObj* item = SelectedItem();
    if (!item || price.cost <= 0)
        return;
    AudioSystemManager::ClickSound();
    const FullCost have(price.isCrystalCost ? PlayerScript::playerCry() : PlayerScript::playerCoins(),
                        price.isCrystalCost);
    if (have >= price)
        UI_ConfirmWindow::ShowConfirmBuyItem(
            price, Texts::Get(item->BuyConfirmText()), [this, price] { BuyCurrentItem(price); }, item);
    else
        UI_ConfirmWindow::ShowNotEnothMoney(
            Texts::Get("ID_Popup_Buy_at_Shop"), [this] { OpenShop(); }, FullCost(1, price.isCrystalCost));
}

void ShopGUIController::BuyCurrentItem(const FullCost& price)
{
    ShopItemObj* item = Library::instance().GetShopItemOfTypeByIndex(currentCategory, lastSelected);
    PlayerScript& player = PlayerScript::playerScript();
    if (item && !item->IsOwned() &&
        (price.isCrystalCost ? player.BuyByCrystals(price.cost) : player.BuyByGold(price.cost)))
        ReciveCurrentItem(*item);
    ShopItemClicked(lastSelected, currentCategory); // removes the discount from a car that is owned now
    player.Save();
}

void ShopGUIController::ReciveCurrentItem(ShopItemObj& item)
{
    PluginsManagerTracker::GamePurchaseItemAtLevel(Describing::enumNames<ShopItemTypes>[std::size_t(item.type)],
                                                   item.itemName, PlayerScript::playerLevel());
    item.AddCards(1);
    if (const auto offer = TestDriveOffer::Read(); offer && item.type == ShopItemTypes::car && offer->car == item.index)
        EndOffer();
    ClickCommands::Use(&item);
    UI_ReciveItemWindow::ShowReciveItemWindow(UI_ReciveItemWindow::WindowType::buy, item);
}
