#include "garage/ClickCommands.h"

#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "app/PluginsManager.h"
#include "engine/storage/Texts.h"
#include "flow/AdsController.h"
#include "garage/DromvexShopController.h"
#include "garage/PopUpManager.h"
#include "garage/UI_LeagueItemsBuilder.h"
#include "garage/UI_ReciveItemWindow.h"
#include "garage/UI_Shop.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"
#include "ui/ModalWindows.h"

using namespace BoxholdUI;
using Boxhold::DromvexShopController;

const ShopItemObj* ClickCommands::selectedObj()
{
    return DromvexShopController::instance ? DromvexShopController::instance->selectedObject() : nullptr;
}

// Returns the item's catalogue entry, which can be modified.
static ShopItemObj& Changeable(const ShopItemObj& item)
{
    return const_cast<ShopItemObj&>(item);
}

static void TooFewCoins()
{
    AudioSystemManager::ClickSound("ui_poor");
    ModalWindows::Message(Texts::Get("ID_error", "MainMenu"), Texts::Get("ID_not_enoth_gold", "MainMenu"),
                          [] { UI_Shop::OpenShop(ShopPages::coins); });
}

static void Changed(const ShopItemObj& item)
{
    DromvexShopController::CarCustomizationChanged();
    DromvexShopController::ObjectSelected(&item);
}

void ClickCommands::Upgrade(const ShopItemObj* item)
{
    if (!item || item->IsMaxLevel())
        return;
    if (!item->IsGoldEnothToUpgrade())
        return TooFewCoins();
    if (!item->IsPartsEnothToUpgrade())
        return UI_Shop::OpenShop(ShopPages::boxes);
    if (!Changeable(*item).Upgrade())
        return;
    Changed(*item);
    using Type = UI_ReciveItemWindow::WindowType;
    UI_ReciveItemWindow::ShowReciveItemWindow(item->type == ShopItemTypes::car ? Type::carUpgrade : Type::weapUpgrade,
                                              *item);
}

static void CountDecals(const Inventory& own)
{
    std::size_t bought = 0;
    for (const Inventory::OwnedCar& car : own.cars)
        bought += car.carPersonalItems.size();
    bought -= std::min(bought, own.cars.size()); // every car comes with one decal
    for (const Achievement& achievement : {Constants::kAchBuyDecols1, Constants::kAchBuyDecols2})
        PluginsManager::SubmitAchivment(achievement, int(bought));
}

void ClickCommands::Buy(const ShopItemObj* item)
{
    if (!item || item->type != ShopItemTypes::decal || item->IsOwned())
        return;
    PlayerScript& player = PlayerScript::playerScript();
    if (!item->parentCar || !item->parentCar->IsOwned())
        return AudioSystemManager::ClickSound("ui_poor");
    if (!player.BuyByGold(static_cast<const ShopDecal*>(item)->buyCostCoins()))
        return TooFewCoins();
    Changeable(*item).AddCards(1);
    CountDecals(player.inventory());
    player.Save();
    AudioSystemManager::ClickSound("ui_buy");
    Use(item);
}

void ClickCommands::Use(const ShopItemObj* item)
{
    AudioSystemManager::ClickSound("ui_gear");
    if (!item || !item->IsOwned())
        return;
    PlayerScript& player = PlayerScript::playerScript();
    switch (item->type)
    {
    case ShopItemTypes::car:
        player.data.currentCar = item->index;
        break;
    case ShopItemTypes::powerUpFire:
    case ShopItemTypes::powerUpDrop:
    case ShopItemTypes::powerUpBuff:
        player.data.ChosenPowerUp(item->type) = item->index;
        break;
    case ShopItemTypes::color:
    case ShopItemTypes::decal:
        if (Inventory::OwnedCar* car = player.inventory().GetCar(DromvexShopController::instance->selectedCar()))
            car->customization.SetItemCustomization(*item);
        else
            LogError("Car not owned, Decor can't be applyed");
        break;
    default: // shared by all cars
        player.data.currentCustomization.SetItemCustomization(*item);
    }
    Changed(*item);
    player.Save();
}

void ClickCommands::Recolor(const ShopItemObj* item)
{
    AudioSystemManager::ClickSound();
    if (!item || item->type != ShopItemTypes::color)
        return;
    if (!AdsController::IsCanShowRewardedVido())
        return ModalWindows::Message(Texts::Get("ID_sh2_connection_lost"), Texts::Get("ID_sh2_connect_try_again"));
    const int carIndex = DromvexShopController::instance->selectedCar();
    const auto paint = [item, carIndex]
    {
        PlayerScript& player = PlayerScript::playerScript();
        Inventory::OwnedCar* car = player.inventory().GetCar(carIndex);
        if (!car)
            return;
        car->customization.SetItemCustomization(*item);
        player.Save();
        AudioSystemManager::ClickSound("ui_gear");
        Changed(*item);
    };
    AdsController::ShowRewardedVideo(paint, {}, "recolor");
}

void ClickCommands::GoToShop()
{
    UI_Shop::OpenShop(ShopPages::real);
}

void ClickCommands::GetMoreLootBoxes()
{
    UI_Shop::OpenShop(ShopPages::boxes);
}

void ClickCommands::ShowLeagues()
{
    if (UI_LeagueItemsBuilder::instance)
        UI_LeagueItemsBuilder::instance->ShowLeagueList();
}

void ClickCommands::ReciveFreeLootbox()
{
    PlayerScript::playerScript().inventory().AddLootBox(0);
    PopUpManager::CheckWindows();
}
