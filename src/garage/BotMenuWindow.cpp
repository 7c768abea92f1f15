#include "garage/BotMenuWindow.h"

#include "app/AudioSystemManager.h"
#include "garage/boxes/UI_BoxOpenTimer.h"
#include "garage/UI_Shop.h"

using namespace BoxholdUI;

void BotMenuWindow::Open(BoxholdCommands command)
{
    AudioSystemManager::ClickSound();
    Push(command);
}

void BotMenuWindow::BtnPlay()
{
    Open(BoxholdCommands::selectGame);
    UI_ShowStarfForLootbox::UpdateText();
}

void BotMenuWindow::BtnJumpToCar()
{
    ClearStack();
    BtnCar();
}

void BotMenuWindow::BtnShop()
{
    UI_Shop::OpenShop(ShopPages::real);
}

void BotMenuWindow::PreAnimShow(BoxholdCommands command)
{
    btnShop->SetActive(UI_Shop::IsOpenForPlayer());
    BoxholdWindowAnimated::PreAnimShow(command);
}

DESCRIBE(BotMenuWindow, BoxholdWindowAnimated, btnPlay, btnShop, BtnPlay, BtnMultiplayer, BtnCar, BtnJumpToCar,
         BtnMissions, BtnEvents, BtnGears, BtnWeapon, BtnDecor, BtnShop);
