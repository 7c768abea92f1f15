#include "hud/UI_InGameUIs.h"

#include "engine/core/Clock.h"
#include "engine/core/FirstCopy.h"
#include "engine/interface/Image.h"
#include "engine/interface/Text.h"
#include "engine/storage/Preferences.h"
#include "flow/Preloader.h"
#include "garage/TopPanelWindow.h"
#include "garage/UI_GasRefillWindow.h"
#include "hud/EndDeliveryWindow.h"
#include "hud/EndGameWindow.h"
#include "hud/PauseWindow.h"
#include "hud/RaceRewardsWindow.h"
#include "hud/UI_InGameBlackLines.h"
#include "modes/GameMissionController.h"
#include "modes/MapInfo.h"
#include "multiplayer/MultiplayerController.h"
#include "profile/PlayerScript.h"
#include "ui/ModalWindows.h"
#include "vehicle/CameraCar.h"

UI_InGameUIs& UI_InGameUIs::instance()
{
    return FirstCopy(_instance, "InGameUIs");
}

void UI_InGameUIs::BeginResults(const Object& first)
{
    HideAllExceptOne(&first);
    UI_BlackBG::ShowBG(true);
    blackLines->ShowPanels(true);
    if (BoxholdUI::TopPanelWindow* bar = BoxholdUI::TopPanelWindow::instance.Get())
        bar->isOnGame = true;
}

void UI_InGameUIs::ShowResults(std::string_view window)
{
    Owner().Find(window)->Get<EndGameWindow>()->InitThis();
}

void UI_InGameUIs::ShowRewards()
{
    rewards->InitThis();
}

void UI_InGameUIs::HideAllExceptOne(const Object* notHide)
{
    for (const Ref<Object>& panel : listOfPanels)
        panel->SetActive(panel == notHide);
}

void UI_InGameUIs::CloseAll()
{
    if (!_instance)
        return;
    _instance->HideAllExceptOne(nullptr);
    _instance->blackLines->HidePanels(false);
    _instance->networkStateStatus->Owner().SetActive(false);
    UI_BlackBG::ShowBG(false);
    if (BoxholdUI::TopPanelWindow* bar = BoxholdUI::TopPanelWindow::instance.Get())
        bar->isOnGame = false;
}

void UI_InGameUIs::ShowNoAddMessage(std::string_view mess)
{
    ModalWindows::Message(mess, "");
}

void UI_InGameUIs::SetInternetState(InternetState state)
{
    constexpr std::uint32_t colors[] = {0xFF4D4D, 0x3DA5FF, 0x4DD964};
    networkStateStatus->color = Color::Hex(colors[int(state)]);
    networkStateStatus->Owner().SetActive(true);
}

bool UI_InGameUIs::HasBars()
{
    return _instance && _instance->blackLines->IsShown();
}

void UI_InGameUIs::LeaveRound()
{
    Clock::SetScale(1);
    HideLevel();
    Preloader::LoadBoxhold(); // ends the round
}

void UI_InGameUIs::HideLevel()
{
    if (const MapInfo* map = MapInfo::instance(); map && map->mainCamera)
        map->mainCamera->Owner().SetActive(false);
}

void UI_InGameUIs::RestartRound()
{
    GameMissionController* round = GameMissionController::Instance();
    if (!round)
        return;
    if (!PlayerScript::playerScript().data.gas().Consume(round->GasCount()))
        return UI_GasRefillWindow::ShowWindow(&UI_InGameUIs::RestartRound);
    Clock::SetScale(1);
    round->RestartLevel();
}

void UI_InGameUIs::ShowRestart(Object& button, const GameMissionController& round)
{
    button.SetActive(!round.isNeedToDisableRestart());
    button.Find("Price")->Get<Text>()->SetText(Join(round.GasCount()));
}

int UI_InGameUIs::HelpMessageShowsSount()
{
    return Preferences::GetInt(kHelpMessageShowsSount);
}

bool UI_InGameUIs::IsTimeToShowHelpMessage()
{
    const GameMissionController* round = GameMissionController::Instance();
    if (!round || PlayerScript::playerScript().BotDowngradeHealthMultipler() < 1 || round->contractIndex() == -1 ||
        round->IsCompleteContract() || round->isNetwork)
        return false;
    LogInfo(" ------------ IsTimeToShowHelpMessage ");
    const int left = HelpMessageShowsSount() - 1;
    Preferences::SetInt(kHelpMessageShowsSount, left > 0 ? left : 5);
    return left <= 0;
}

DESCRIBE(UI_InGameUIs, Component, blackLines, pause, finish, deliveryWin, deliveryFail, rewards, listOfPanels,
         networkStateStatus, ShowRewards);
