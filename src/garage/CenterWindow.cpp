#include "garage/CenterWindow.h"

#include "garage/UI_CarChanger.h"
#include "garage/UI_SettingsPanel.h"
#include "profile/Library.h"
#include "profile/PlayerScript.h"

using namespace BoxholdUI;

static void Show(const Ref<Object>& panel, bool shown)
{
    if (panel)
        panel->SetActive(shown);
}

void CenterWindow::ApplyComand(BoxholdCommands command)
{
    Show(blackMarket, command == BoxholdCommands::blackMarket);
    if (cameraRotateCanvas)
        cameraRotateCanvas->SetOn(command != BoxholdCommands::lootBoxWindow);
    switch (command)
    {
    case BoxholdCommands::root:
        SetVisible(true);
        Show(infoPanel, false);
        Show(carPanel, false);
        Boxhold::UI_CarChanger::SilentSetCarStatic(
            Library::instance().GetCar(PlayerScript::playerScript().data.currentCar));
        break;
    case BoxholdCommands::cars:
        SetVisible(true);
        Show(carPanel, true);
        break;
    case BoxholdCommands::shop:
        SetVisible(true);
        Show(infoPanel, false);
        Show(carPanel, false);
        break;
    case BoxholdCommands::gears:
    case BoxholdCommands::decor:
    case BoxholdCommands::weapon:
        SetVisible(true);
        Show(carPanel, false);
        break;
    case BoxholdCommands::blackMarket:
        break;
    default:
        SetVisible(IsVisibleOnMode(command));
    }
}

void UI_BtnBackRoot::OnEnabled()
{
    UI_SettingsPanel::onInGamePauseSettings.Add(this, &UI_BtnBackRoot::ShowOnPause);
}

void UI_BtnBackRoot::OnDisabled()
{
    UI_SettingsPanel::onInGamePauseSettings.RemoveAll(this);
}

void UI_BtnBackRoot::ShowOnPause(bool isShow)
{
    SetVisible(isShow);
    if (isShow)
        SetShowAnim(1, BoxholdCommands::inGame);
    else
        SetHideAnim(1, BoxholdCommands::inGame);
}

DESCRIBE(CenterWindow, BoxholdWindow, carPanel, blackMarket, infoPanel, cameraRotateCanvas);
DESCRIBE(UI_BtnBackRoot, BoxholdWindowAnimated, ShowOnPause);
