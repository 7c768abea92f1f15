#include "garage/TopPanelWindow.h"

#include "app/AudioSystemManager.h"
#include "app/Preloader.h"
#include "engine/input/Input.h"
#include "engine/interface/Text.h"
#include "profile/PlayerScript.h"

using namespace BoxholdUI;

void TopPanelWindow::OnCreated()
{
    if (!KeepFirst(instance, this))
        return;
    Owner().Survive();
    AddWindow(*this);
}

void TopPanelWindow::OnEnabled()
{
    PlayerScript::onNameChange.Add(this, &TopPanelWindow::ShowPlayer);
    ShowPlayer();
}

void TopPanelWindow::OnDisabled()
{
    PlayerScript::onNameChange.RemoveAll(this);
}

void TopPanelWindow::ShowPlayer()
{
    playerName->SetText(PlayerScript::playerScript().data.name);
}

// The back key. During a round it belongs to the round.
void TopPanelWindow::OnFrame()
{
    if (!Input::WentDown(Key::Escape))
        return;
    if (Preloader::isVisibleNow())
        Preloader::preloader().ButtonBack();
    else if (GetStackLenght() > 0 && TopCommand() != BoxholdCommands::inGame)
        Pop();
}

void TopPanelWindow::BtnBoxhold()
{
    AudioSystemManager::ClickSound();
    if (Preloader::isInBoxhold())
        GoToRoot();
    else
        Preloader::LoadBoxhold();
}

void TopPanelWindow::BtnProfile()
{
    AudioSystemManager::ClickSound();
    Push(BoxholdCommands::profile);
}

void TopPanelWindow::OpenBlackMarket()
{
    AudioSystemManager::ClickSound();
    Push(BoxholdCommands::blackMarket);
}

DESCRIBE(TopPanelWindow, BoxholdWindowAnimated, boxholdBtn, playerName, BtnBoxhold, BtnProfile, OpenBlackMarket);
