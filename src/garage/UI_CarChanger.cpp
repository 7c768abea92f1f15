#include "garage/UI_CarChanger.h"

#include "app/AudioSystemManager.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "garage/BoxholdCarController.h"
#include "garage/DromvexShopController.h"
#include "profile/Library.h"
#include "profile/LootBoxLibrary.h"
#include "profile/PlayerScript.h"

using namespace Boxhold;

void UI_CarChanger::OnStarted()
{
    instance = this;
    currentCar = &Library::instance().GetCar(PlayerScript::playerScript().data.currentCar);
    DromvexShopController::onSelectObject.Add(this, &UI_CarChanger::CheckCarChange);
    Texts::onLanguage.Add(this, &UI_CarChanger::ShowName);
}

static std::vector<const ShopCar*> EnabledCars()
{
    std::vector<const ShopCar*> cars;
    for (const ShopCar& car : Library::instance().shop_Cars)
        if (car.enabled)
            cars.push_back(&car);
    std::ranges::stable_sort(cars, {}, &ShopCar::showInShopIndex);
    return cars;
}

void UI_CarChanger::MoveCar(bool isNext)
{
    AudioSystemManager::ClickSound("ui_tab");
    const std::vector<const ShopCar*> cars = EnabledCars();
    const std::size_t place = std::size_t(std::ranges::find(cars, currentCar) - cars.begin());
    if (!cars.empty())
        currentCar = cars[(place + (isNext ? 1 : cars.size() - 1)) % cars.size()];
    SetCar();
}

void UI_CarChanger::SetCar()
{
    SilentSetCar();
    DromvexShopController::ObjectSelected(currentCar);
}

void UI_CarChanger::SetCar(const ShopCar& newCar)
{
    currentCar = &newCar;
    SetCar();
}

void UI_CarChanger::SelectCar(const ShopCar& car)
{
    if (instance)
        instance->SetCar(car);
}

void UI_CarChanger::SilentSetCarStatic(const ShopCar& newCar)
{
    if (!instance)
        return;
    instance->currentCar = &newCar;
    instance->SilentSetCar();
}

void UI_CarChanger::SilentSetCar()
{
    ShowName();
    BoxholdCarController::instance().ShowCar(currentCar->index);
    UpdateBtns();
}

void UI_CarChanger::ShowName()
{
    constexpr const char* rarities[] = {"ID_card_common", "ID_card_rare", "ID_card_epic"};
    carName->SetText(currentCar->itemNameTranslated());
    carRarity->SetKeyOf(rarities[int(currentCar->rarity())], "MainMenu");
    rarityTag->color = currentCar->rarityColor();
    const bool isOwned = currentCar->IsOwned();
    carLevel->icon = isOwned ? "" : "lock";
    carLevel->SetText(isOwned ? Join(Texts::Get("ID_ui_car_level", "ui"), " ", currentCar->GetLevel() + 1)
                              : LootBoxLibrary::LeagueTitle(currentCar->league()));
}

void UI_CarChanger::CheckCarChange(const ShopItemObj* obj)
{
    if (!obj || obj->type != ShopItemTypes::car || obj == currentCar)
        return;
    currentCar = static_cast<const ShopCar*>(obj);
    SilentSetCar();
}

void UI_CarChanger::UpdateBtns()
{
    const bool isOwned = currentCar->IsOwned();
    if (getButton)
        getButton->SetActive(!isOwned);
    if (useButton)
        useButton->SetActive(isOwned && PlayerScript::playerScript().data.currentCar != currentCar->index);
    DromvexShopController::CarChanged(currentCar->index);
}

void UI_CarChanger::ReciveThisCar()
{
    Library::instance().GetCar(currentCar->index).AddCards(1);
    PlayerScript::playerScript().Save();
    UpdateBtns();
}

void UI_CarChanger::UseCar()
{
    PlayerScript& player = PlayerScript::playerScript();
    AudioSystemManager::ClickSound("ui_gear");
    player.data.currentCar = currentCar->index;
    player.Save();
    UpdateBtns();
}

DESCRIBE(UI_CarChanger, Component, carName, carRarity, carLevel, rarityTag, getButton, useButton, MoveCar,
         ReciveThisCar, UseCar);
