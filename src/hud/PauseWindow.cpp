#include "hud/PauseWindow.h"

#include "app/AudioSystemManager.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "flow/DemoAutopilot.h"
#include "hud/GUIinGame2.h"
#include "hud/UI_InGameBlackLines.h"
#include "hud/UI_InGameUIs.h"
#include "modes/GameMissionController.h"
#include "multiplayer/MultiplayerController.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"
#include "ui/UI_BackAndSettingsBtn.h"
#include "ui/UI_SettingsPanel.h"

PauseWindow& PauseWindow::PauseInit()
{
    return *UI_InGameUIs::instance().pause;
}

void PauseWindow::OnEnabled()
{
    if (AudioSystemManager* audio = AudioSystemManager::musicManager.Get())
        audio->SetIsPause(true);
}

void PauseWindow::OnDisabled()
{
    if (AudioSystemManager* audio = AudioSystemManager::musicManager.Get())
        audio->SetIsPause(false);
    if (pauseRoot && !pauseRoot->IsSwitchedOn()) // the round ends behind them: Back would lead to it from the garage
        HideSettings();
}

void PauseWindow::Pause()
{
    const GameMissionController* round = GameMissionController::Instance();
    const bool isWide = Texts::Language() == 0; // German words are long
    for (const Ref<Rectangle>& button : allButtons)
        button->SetSize({isWide ? 500 : 450, button->OwnSize().y});
    const bool isTutorial = round && round->isTutorial;
    GarageText->SetKey(isTutorial ? "ID_button_Skip_tutor" : "ID_button_Garage");
    if (round)
        UI_InGameUIs::ShowRestart(*buttonRestartObject, *round);

    GUIinGame2* hud = GUIinGame2::instance.Get();
    if (round && round->gameState == GameMissionController::GameState::Pause)
        return;

    AudioSystemManager::ClickSound();
    buttonSettings->SetActive(bool(UI_SettingsPanel::instance));
    mapName->SetKey(round ? round->nameDecorative() : "");
    ShowCosts();
    Owner().SetActive(true);
    UI_BlackBG::ShowBG(true);
    if (hud)
    {
        hud->root->SetActive(false);
        isMapShown = hud->canvasMap && hud->canvasMap->IsSwitchedOn();
        if (isMapShown)
            hud->canvasMap->SetActive(false);
    }
    UI_InGameUIs::instance().blackLines->ShowPanels(false);
}

// Trophies are taken from him; what he has earned on the way is only never paid.
void PauseWindow::ShowCosts()
{
    const GameMissionController* const round = GameMissionController::Instance();
    costs->SetActive(round && !round->isTutorial);
    if (!costs->IsSwitchedOn())
        return;
    const auto show = [](Text& text, int amount, std::string_view sign)
    {
        text.Owner().SetActive(amount > 0);
        text.SetText(Join(sign, amount));
    };
    const bool isPaid = round->IsDriverFinished(round->me); // as soon as he leaves
    const int coins = isPaid ? 0 : round->GetRewardGoldBonus(), xp = isPaid ? 0 : round->GetRewardXPBonus();
    show(*lostTrophies, PlayerScript::playerScript().cariera.CostOfLeaving(), "−");
    show(*lostCoins, coins, "");
    show(*lostXP, xp, "");
    unpaid->SetActive(coins > 0 || xp > 0);
}

void PauseWindow::Resume()
{
    AudioSystemManager::ClickSound();
    UI_BlackBG::ShowBG(false);
    Owner().SetActive(false);
    if (GUIinGame2* hud = GUIinGame2::instance.Get())
    {
        hud->root->SetActive(true);
        hud->tapToStartCorontine.Stop();
        if (isMapShown && hud->canvasMap)
            hud->canvasMap->SetActive(true);
        hud->CheckAutomove();
    }
    UI_InGameUIs::instance().blackLines->HidePanels(false);
}

void PauseWindow::Restart()
{
    if (MultiplayerController::isGlobalMultiplayerMode())
        return LogInfo("Restart not possible in MultiplayerMode");
    AudioSystemManager::ClickSound();
    UI_InGameUIs::RestartRound();
}

void PauseWindow::EndGame()
{
    AudioSystemManager::ClickSound();
    DemoAutopilot::Kill();
    if (!MultiplayerController::isGlobalMultiplayerMode())
        PlayerScript::playerScript().returningFromGame = -1;
    MissionManager::instance().Save();
    UI_InGameUIs::LeaveRound();
}

void PauseWindow::BtnSettings()
{
    AudioSystemManager::ClickSound();
    UI_BackAndSettingsBtn::SetCustomBack([this] { HideSettings(); });
    pauseRoot->SetActive(false);
    onInGamePauseSettings(true);
}

void PauseWindow::HideSettings()
{
    UI_BackAndSettingsBtn::SetCustomBack({});
    onInGamePauseSettings(false);
    pauseRoot->SetActive(true);
}

void PauseWindow::Title()
{
    if (const GUIinGame2* hud = GUIinGame2::instance.Get(); hud && hud->titles)
        hud->titles->SetActive(!hud->titles->IsSwitchedOn());
}

DESCRIBE(PauseWindow, Component, pauseRoot, buttonRestartObject, buttonSettings, allButtons, GarageText, mapName, costs,
         unpaid, lostTrophies, lostCoins, lostXP, Resume, Restart, EndGame, BtnSettings, HideSettings, Title);
