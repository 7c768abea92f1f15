#include "hud/PauseWindow.h"

#include "ai/AI_Deathmatch.h"
#include "app/AudioSystemManager.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/input/Input.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"
#include "flow/TutorialFlow.h"
#include "garage/UI_BackAndSettingsBtn.h"
#include "garage/UI_SettingsPanel.h"
#include "hud/DemoAutopilot.h"
#include "hud/GUIinGame2.h"
#include "hud/UI_InGameBlackLines.h"
#include "hud/UI_InGameUIs.h"
#include "modes/GameMissionController.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"
#include "round/OnlineRound.h"
#include "ui/ModalWindows.h"
#include "vehicle/CarScript.h"
#include "vehicle/PlayerInputReciver.h"

PauseWindow& PauseWindow::PauseInit()
{
    return *UI_InGameUIs::instance().pause;
}

void PauseWindow::OnEnabled()
{
    // The car must not drive on: it could earn rewards by ramming others.
    if (PlayerInputReciver* const wheel = PlayerInputReciver::instance.Get())
        wheel->PauseThrottle(true);
    if (AudioSystemManager* audio = AudioSystemManager::musicManager.Get())
        audio->SetIsPause(true);
}

void PauseWindow::OnDisabled()
{
    if (AudioSystemManager* audio = AudioSystemManager::musicManager.Get())
        audio->SetIsPause(false);
    if (std::exchange(isAsking, false)) // the round has ended meanwhile
        ModalWindows::instance().Hide();
    if (PlayerInputReciver* const wheel = PlayerInputReciver::instance.Get())
        wheel->PauseThrottle(false);
    // If the settings are still open, close them, and show the menu's buttons again for the next round.
    if (pauseRoot && !pauseRoot->IsSwitchedOn())
        HideSettings();
}

void PauseWindow::Pause()
{
    const GameMissionController* round = GameMissionController::Instance();
    const bool isWide = Texts::Language() == 0; // 0 is German, which has long words
    for (const Ref<Rectangle>& button : allButtons)
        button->SetSize({isWide ? 500 : 450, button->OwnSize().y});
    GarageText->SetKey(RoundView::Now().isTutorialRound() ? "ID_button_Skip_tutor" : "ID_button_Garage");
    if (round)
        UI_InGameUIs::ShowRestart(*buttonRestartObject, *round);

    GUIinGame2* hud = GUIinGame2::instance.Get();
    if (round && round->gameState == GameMissionController::GameState::Pause)
        return;

    AudioSystemManager::ClickSound();
    buttonSettings->SetActive(bool(UI_SettingsPanel::instance));
    mapName->Owner().SetActive(round);
    mapName->SetKey(round ? round->nameDecorative() : "");
    Owner().SetActive(true);
    OnFrame();
    // The autopilot might still be driving if the player pauses again shortly after resuming.
    if (!autopilot.IsRunning())
        autopilot = UI_InGameUIs::instance().StartRoutine(DriveDuringPause());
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

// Returns true if the autopilot may drive: only in races against bots.
static bool MayAutopilotDrive()
{
    const GameMissionController* const round = GameMissionController::Instance();
    return round && round->IsPlay() && round->GameType() == GameType::race && !round->isTutorial &&
           !OnlineRound::Now() && !round->IsDriverFinished(round->me);
}

void PauseWindow::OnFrame() // updated in every frame, because the race can begin while the menu is open
{
    title->SetKey(RoundView::Now().isTutorialRound() ? "pause" : MayAutopilotDrive() ? "pause_driven" : "pause_runs");
    // Hidden as soon as a gamepad is connected again.
    padLost->SetActive(Input::IsPadLost() && Input::LastUsed() != Device::Gamepad);
    ShowCosts();
}

// Speed of the autopilot during a pause, as a fraction of the top speed. It is at most that of the slowest bot, so that
// pausing doesn't win races.
static float PausedSpeed()
{
    float speed = 0.75f;
    for (const auto& driver : GameMissionController::Instance()->players)
        if (driver->isAI && driver->currentCar && driver->currentCar->myAi)
            speed = std::min(speed, driver->currentCar->myAi->botFavoriteSpeedMin);
    return speed;
}

// Players may return in the middle of a bend, so after the pause the autopilot keeps driving until they steer or brake,
// for up to 2 s.
Routine PauseWindow::DriveDuringPause()
{
    constexpr float patience = 2;                                       // seconds
    const Ref<PlayerInputReciver> wheel = PlayerInputReciver::instance; // destroyed with the round
    bool isDriving = false;
    for (float left = patience; wheel && left > 0; co_yield NextFrame())
    {
        const bool isPaused = Owner().IsActive();
        if (isPaused)
        {
            wheel->DropHold(PlayerInputReciver::INPUT_PRIORITY_CAR); // input from before the pause
            left = patience;
        }
        else
            left = wheel->IsSteered() || wheel->isBackPressed() ? 0 : left - Clock::FrameTime();
        CarScript* const car = wheel->targetCar();
        const bool canStart = isPaused && car && !car->myAi; // the demo mode has its own AI
        const bool shouldDrive = MayAutopilotDrive() && left > 0 && (isDriving || canStart);
        if (shouldDrive == isDriving)
            continue;
        isDriving = shouldDrive;
        wheel->Autopilot(); // toggles the autopilot
        if (car)
            car->AImaxSpeedLimit = isDriving ? PausedSpeed() : 1;
    }
}

// Leaving is free before play begins and after the finish.
static bool GivesUpByLeaving()
{
    const GameMissionController* const round = GameMissionController::Instance();
    return round && !round->isTutorial && round->HasPlayed() && !round->IsOver();
}

PauseWindow::Costs PauseWindow::CostsOfLeaving()
{
    if (!GivesUpByLeaving())
        return {};
    const GameMissionController& round = *GameMissionController::Instance();
    return {PlayerScript::playerScript().cariera.CostOfLeaving(), round.GoldBonusSoFar(), round.GetRewardXPBonus()};
}

std::string PauseWindow::Costs::Text() const
{
    std::string text;
    const auto add = [&](int amount, std::string_view before, std::string_view icon, std::string_view sign = "")
    {
        if (amount > 0)
            text += Join(before, "<sprite=", icon, "> <b>", sign, amount, "</b>");
    };
    add(trophies, "", "trophy", "−");
    if (coins > 0 || xp > 0)
        text += Join(text.empty() ? "" : "\n", Texts::Get("ID_ui_unpaid", "ui"));
    add(coins, "  ", "coin");
    add(xp, "  ", "xp");
    return text;
}

void PauseWindow::ShowCosts()
{
    costs->SetActive(GivesUpByLeaving());
    const auto show = [](Text& text, int amount, std::string_view sign)
    {
        text.Owner().SetActive(amount > 0);
        text.SetText(Join(sign, amount));
    };
    const Costs lost = CostsOfLeaving();
    show(*lostTrophies, lost.trophies, "−");
    show(*lostCoins, lost.coins, "");
    show(*lostXP, lost.xp, "");
    unpaid->SetActive(lost.coins > 0 || lost.xp > 0);
    if (isAsking) // earnings still grow while the player is asked
        ModalWindows::ChangeBody(Texts::Get("ID_ui_give_up", "ui"), lost.Text());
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
    if (OnlineRound::Now())
        return LogInfo("Restart not possible in MultiplayerMode");
    AudioSystemManager::ClickSound();
    UI_InGameUIs::RestartRound();
}

void PauseWindow::EndGame()
{
    AudioSystemManager::ClickSound();
    if (RoundView::Now().isTutorialRound())
        return ModalWindows::Warn(Texts::Get("ID_ui_skip_lessons", "ui"), Texts::Get("ID_ui_skip_lessons_desc", "ui"),
                                  []
                                  {
                                      TutorialFlow::Skip();
                                      UI_InGameUIs::CloseAll();
                                  });
    const std::string price = CostsOfLeaving().Text();
    if (price.empty())
        return Leave();
    isAsking = true;
    ModalWindows::Warn(
        Texts::Get("ID_ui_give_up", "ui"), price,
        [this]
        {
            isAsking = false;
            Leave();
        },
        [this] { isAsking = false; });
}

void PauseWindow::Leave()
{
    DemoAutopilot::Kill();
    if (const GameMissionController* const round = GameMissionController::Instance(); round && !round->HasPlayed())
        GameMissionController::SetOnGame(false);
    if (!OnlineRound::Now())
        PlayerScript::playerScript().returningFromGame = -1;
    MissionManager::instance().Save();
    UI_InGameUIs::LeaveRound();
}

void PauseWindow::BtnSettings()
{
    AudioSystemManager::ClickSound();
    UI_BackAndSettingsBtn::SetCustomBack([this] { HideSettings(); });
    pauseRoot->SetActive(false);
    UI_SettingsPanel::onInGamePauseSettings(true);
}

void PauseWindow::HideSettings()
{
    UI_BackAndSettingsBtn::SetCustomBack({});
    UI_SettingsPanel::onInGamePauseSettings(false);
    pauseRoot->SetActive(true);
}

void PauseWindow::Title()
{
    if (const GUIinGame2* hud = GUIinGame2::instance.Get())
        hud->titles->SetActive(!hud->titles->IsSwitchedOn());
}

void PauseWindow::Effect()
{
    if (ColorGrading* const grading = World::FindOne<ColorGrading>())
        grading->SetOn(!grading->IsOn());
}

DESCRIBE(PauseWindow, Component, title, pauseRoot, buttonRestartObject, buttonSettings, allButtons, GarageText, padLost,
         mapName, costs, unpaid, lostTrophies, lostCoins, lostXP, Resume, Restart, EndGame, BtnSettings, HideSettings,
         Title, Effect);
