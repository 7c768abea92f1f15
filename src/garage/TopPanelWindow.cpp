#include "garage/TopPanelWindow.h"

#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "app/Screens.h"
#include "engine/app/Application.h"
#include "engine/input/Input.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "flow/Preloader.h"
#include "flow/TutorialFlow.h"
#include "garage/boxes/UI_LootBoxWindowSoloCard.h"
#include "garage/lessons/ShopTutorial.h"
#include "garage/PopUpManager.h"
#include "garage/UI_BackAndSettingsBtn.h"
#include "garage/UI_ReciveItemWindow.h"
#include "garage/UI_Shop.h"
#include "profile/LootBoxController.h"
#include "profile/PlayerScript.h"
#include "ui/KeyMenu.h"
#include "ui/ModalWindows.h"

using namespace BoxholdUI;

void TopPanelWindow::OnEnabled()
{
    PlayerScript::onNameChange.Add(this, &TopPanelWindow::ShowPlayer);
    onPush.Add(this, [](BoxholdCommands) { UI_BackAndSettingsBtn::SetCustomBack({}); });
    onClearStack.Add(this, [] { UI_BackAndSettingsBtn::SetCustomBack({}); });
    ShowPlayer();
}

void TopPanelWindow::OnDisabled()
{
    PlayerScript::onNameChange.RemoveAll(this);
    onPush.RemoveAll(this);
    onClearStack.RemoveAll(this);
}

void TopPanelWindow::ShowPlayer()
{
    playerName->SetText(PlayerScript::playerScript().data.name);
}

void TopPanelWindow::AskToQuit()
{
    ModalWindows::Warn(Texts::Get("ID_ui_quit", "ui"), "", Application::Quit);
}

// Handles the back key, and the gamepad's start button on the main screen. During a round, the round handles them.
// During a tutorial, back only offers to quit the game, because going back would lead away from the current step.
void TopPanelWindow::OnFrame()
{
    const bool isBack = KeyMenu::IsBackFree();
    const bool isStart = Input::WentDown(PadStart) && !KeyMenu::HandlesBack();
    const bool isCovered = UI_LootBoxWindowSoloCard::IsDue() || UI_ReciveItemWindow::IsOpen();
    if ((!isBack && !isStart) || isCovered)
        return;
    const bool isLoading = Screens::isPreloaderShowed();
    if (ShopTutorial::LocksGarage())
    {
        if (isBack && !isLoading && !ShopTutorial::IsPointingBack())
            AskToQuit();
    }
    else if (isLoading)
    {
        if (isBack)
            Preloader::preloader().ButtonBack();
    }
    else if (GetStackLenght() == 0)
        isBack ? AskToQuit() : Push(BoxholdCommands::settings);
    else if (isBack && !ModalWindows::IsOpen() && TopCommand() != BoxholdCommands::inGame &&
             TopCommand() != BoxholdCommands::settings) // rounds and the settings handle the back key themselves
    {
        AudioSystemManager::ClickSound("ui_back");
        UI_BackAndSettingsBtn::GoBack();
    }
}

void TopPanelWindow::BtnBoxhold()
{
    AudioSystemManager::ClickSound("ui_back");
    if (Screens::IsGarageShown())
        UI_BackAndSettingsBtn::GoBack();
    else
        Preloader::LoadBoxhold();
}

void TopPanelWindow::BtnProfile()
{
    AudioSystemManager::ClickSound();
    Push(BoxholdCommands::profile);
}

void TopPanelWindow::OpenShop()
{
    UI_Shop::OpenShop(ShopPages::real);
}

void TopPanelWindow::OpenShopCoins()
{
    UI_Shop::OpenShop(ShopPages::coins);
}

void TopPanelWindow::OpenShopBoxes()
{
    UI_Shop::OpenShop(ShopPages::boxes);
}

void TopPanelWindow::OpenBlackMarket()
{
    AudioSystemManager::ClickSound();
    Push(BoxholdCommands::blackMarket);
}

void TopPanelWindow::BtnClearSaves()
{
    ModalWindows::Warn(Texts::Get("ID_settings_Reset_Progress_message"), Texts::Get("ID_Popup_Restart"),
                       []
                       {
                           PlayerScript::playerScript().ClearSavesAndAlly();
                           TutorialFlow::Continue();
                       });
}

// ---------------------------------------------------------------------------------------------------- developer cheats
void TopPanelWindow::BtnJunk()
{
    PlayerScript& player = PlayerScript::playerScript();
    player.data.scrapsCount += Constants::instance().kScrapsForJunk;
    player.inventory().AddLootBox(0);
    PopUpManager::CheckWindows();
}

void TopPanelWindow::AddGas()
{
    GasController& gas = PlayerScript::playerScript().data.gas();
    if (gas.gasNow() < Constants::instance().kGasMax)
        gas.SetFull();
}

void TopPanelWindow::BtnAdd77Looboxes()
{
    for (int box = 0; box < 11; ++box)
        LootBoxController::Recive(LootBoxController::OpenBox(0, PlayerScript::playerLeague()));
    PlayerScript::playerScript().Save();
}

void TopPanelWindow::AddLvl()
{
    PlayerScript& player = PlayerScript::playerScript();
    const std::size_t level = std::size_t(player.level());
    if (level < Constants::LevelRate.size())
        player.AddRate(Constants::LevelRate[level] - Constants::LevelRate[level - 1]);
    PopUpManager::CheckWindows();
}

void TopPanelWindow::AddTrophs()
{
    PlayerScriptCariera& cariera = PlayerScript::playerScript().cariera;
    for (int win = 0; win < 10; ++win)
    {
        cariera.TryReciveWin();
        cariera.AddTrophys(1);
    }
}

void TopPanelWindow::AddLootBox()
{
    PlayerScript::playerScript().inventory().AddLootBox(2);
}

DESCRIBE(TopPanelWindow, BoxholdWindowAnimated, boxholdBtn, playerName, BtnBoxhold, BtnProfile, OpenShop, OpenShopCoins,
         OpenShopBoxes, OpenBlackMarket, BtnClearSaves, BtnJunk, AddGas, BtnAdd77Looboxes, AddLvl, AddTrophs,
         AddLootBox);
