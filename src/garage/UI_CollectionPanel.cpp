#include "garage/UI_CollectionPanel.h"

#include "app/AudioSystemManager.h"
#include "app/Screens.h"
#include "garage/BoxholdCarController.h"
#include "garage/DromvexShopController.h"
#include "garage/GarageItems.h"
#include "garage/UI_BackAndSettingsBtn.h"
#include "garage/UI_InventarPanel.h"
#include "profile/Library.h"
#include "ui/UI_RadioButtonTopPanel.h"

using namespace BoxholdUI;
using namespace Boxhold;

enum Tab // in the order of the buttons
{
    Cars,
    Gears,
    Weapons,
    Wheels,
    NoTab
};

void UI_CollectionPanel::OnCreated()
{
    instance = this;
    BoxholdWindowAnimated::OnCreated();
}

void UI_CollectionPanel::PreAnimShow(BoxholdCommands command)
{
    const bool isSeen = IsVisibleOnMode(command);
    if (isSeen && !IsVisible() && !OpensOnTop(lastCommand))
    {
        if (command == BoxholdCommands::gears)
            ClickIndx(Gears, GarageItems::InUse(ShopItemTypes::frontGear));
        else if (command == BoxholdCommands::weapon)
            ClickIndx(Weapons, GarageItems::InUse(ShopItemTypes::powerUpFire));
        else
            ClickIndx(Cars, GarageItems::InUse(ShopItemTypes::car));
    }
    else if (isSeen) // back from the shop, for example: keeps the selection, and shows what was bought
    {
        const ShopItemObj* const selected = DromvexShopController::instance->selectedObject();
        DromvexShopController::ObjectSelected(selected);
        panel->Refresh();
        if (selected && selected->type == ShopItemTypes::decal)
            LeadBackToCars();
    }
    lastCommand = command;
    BoxholdWindowAnimated::PreAnimShow(command);
}

// Takes off all items that were only tried on.
void UI_CollectionPanel::PreAnimHide(BoxholdCommands command)
{
    if (IsVisibleOnMode(command) || !Screens::IsGarageShown())
        return;
    panel->HideSubCatBtns();
    BoxholdCarController::instance().ShowCurrentPlayerCar();
}

void UI_CollectionPanel::ClickIndx(int index, const ShopItemObj* first)
{
    UI_BackAndSettingsBtn::SetCustomBack(nullptr);
    tabs->SetActiveButton(index);
    carArrows->SetActive(index == Cars);
    DromvexShopController::ObjectSelected(first);
    panel->Build();
}

void UI_CollectionPanel::ClickCars()
{
    AudioSystemManager::ClickSound("ui_tab");
    ClickIndx(Cars, &Library::instance().GetCar(DromvexShopController::instance->selectedCar()));
}

void UI_CollectionPanel::ClickGears()
{
    AudioSystemManager::ClickSound("ui_tab");
    ClickIndx(Gears, GarageItems::InUse(ShopItemTypes::frontGear));
}

void UI_CollectionPanel::ClickWeapons()
{
    AudioSystemManager::ClickSound("ui_tab");
    ClickIndx(Weapons, GarageItems::InUse(ShopItemTypes::powerUpFire));
}

void UI_CollectionPanel::ClickWheels()
{
    AudioSystemManager::ClickSound("ui_tab");
    ClickIndx(Wheels, GarageItems::InUse(ShopItemTypes::wheels));
}

void UI_CollectionPanel::ShowDecals()
{
    ClickIndx(NoTab, GarageItems::InUse(ShopItemTypes::decal));
    LeadBackToCars();
}

void UI_CollectionPanel::LeadBackToCars()
{
    UI_BackAndSettingsBtn::SetCustomBack([] { instance->ClickCars(); });
}

DESCRIBE(UI_CollectionPanel, BoxholdWindowAnimated, panel, tabs, carArrows, ClickCars, ClickGears, ClickWeapons,
         ClickWheels);
