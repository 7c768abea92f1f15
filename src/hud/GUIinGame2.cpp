#include "hud/GUIinGame2.h"

#include "app/Screens.h"
#include "combat/Damage.h"
#include "combat/PowerUpsManager.h"
#include "engine/animation/AnimationPlayer.h"
#include "engine/animation/Animator.h"
#include "engine/app/Screen.h"
#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Image.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/maths/Dice.h"
#include "engine/storage/Preferences.h"
#include "flow/GameCacher.h"
#include "garage/UI_SettingsPanel.h"
#include "hud/AbilityButtonGamma.h"
#include "hud/FreeView.h"
#include "hud/PauseWindow.h"
#include "hud/UI_BoosterEnabler.h"
#include "hud/UI_InGameBlackLines.h"
#include "hud/UI_InGameUIs.h"
#include "modes/GameMissionController.h"
#include "round/OnlineRound.h"
#include "ui/KeyMenu.h"
#include "vehicle/CarScript.h"
#include "vehicle/SteeringWheelGamma.h"

void GUIinGame2::OnCreated()
{
    instance = this;
    levelStart = Clock::Now();
    if (!_animation)
        _animation = Owner().Get<Animator>();
}

void GUIinGame2::OnStarted()
{
    SetControll(int(UI_SettingsPanel::controlType()));
    FlipControll();
    ShowIcons();
    FitScreen();
    Show(endRaceWindow, false);
    lapsNumAnimation = infoText->Owner().Get<AnimationPlayer>();
    posNumAnimation = positionText->Owner().Get<AnimationPlayer>();
    PauseWindowObj = PauseWindow::PauseInit();
    pauseKey = Input::KeyNamed(Preferences::GetText("joustickPause", "joystick button 10"));
    if (OnlineRound::Now())
        ShowBoosterPanel(false);
    Show(boosters, UI_BoosterEnabler::HasChoice());
    if (_animation)
        StartRoutine(WaitForShow());
}

// ------------------------------------------------------------------------------------------------ the player's car
// Returns the player's driver, or null.
static Driver* Me()
{
    const GameMissionController* const round = GameMissionController::Instance();
    return round ? round->Me() : nullptr;
}

void GUIinGame2::SetPlayer(IControlReciver& player)
{
    reservCar = player;
    Driver* const driver = Me();
    if (!driver)
        return;
    driver->powerups->SetAbilButton(int(PowerUpType::Buff), abilityButtonNitro);
    driver->powerups->SetAbilButton(int(PowerUpType::Fire), abilityButtonRocket);
    driver->powerups->SetAbilButton(int(PowerUpType::Drop), abilityButtonMine);
    ShowIcons();
}

void GUIinGame2::ShowIcons()
{
    const Driver* const driver = Me();
    if (!driver)
        return;
    const auto icon = [&](PowerUpType slot) { return driver->powerups->powerups[std::size_t(slot)]->icon; };
    abilityRocket->sprite = icon(PowerUpType::Fire);
    abilityMine->sprite = icon(PowerUpType::Drop);
    abilityNitro->sprite = icon(PowerUpType::Buff);
}

CarScript* GUIinGame2::car() const
{
    if (const GameMissionController* round = GameMissionController::Instance())
        return round->MyCar();
    return reservCar ? reservCar->Car() : nullptr;
}

void GUIinGame2::UseAbility(int slot)
{
    CarScript* const car = reservCar ? reservCar->Car() : nullptr;
    if (!car)
        return;
    const Driver* const driver = RoundView::Now().GetDriverByCar(car);
    onAbilityActivation(slot, driver ? driver->index : 0);
}

// ------------------------------------------------------------------------------------------------- course of the round
static std::string_view ShowClip()
{
    return UI_SettingsPanel::isFlip() ? "anim_GUI_SHOW_flip" : "anim_GUI_SHOW";
}

static bool IsPlayerThere()
{
    return Screen::hasFocus && !Input::IsPadLost();
}

// Holds back the slide-in animation of the HUD until the briefing ends, and ends the briefing after a countdown.
Routine GUIinGame2::WaitForShow()
{
    _animation->Play(ShowClip());
    // Stop in the same frame, before the buttons begin to slide in.
    if (!showGui)
        _animation->speed = 0;
    const float firstTap = 5 + 2 * Dice::Float(0, 1);
    co_yield NextFrame();
    co_yield NextFrame();
    const std::string hint = startHint->GetText();
    for (float left = firstTap; left > 0;)
    {
        startHint->SetText(Join(hint, "  <b>", int(std::ceil(left)), "</b>"));
        co_yield Seconds(std::min(left, 1.f));
        // The countdown waits while the player is away. Online, the server starts the round anyway.
        if (IsPlayerThere() || OnlineRound::Now())
            left -= 1;
    }
    FirstTap();
}

void GUIinGame2::ShowGUI(bool)
{
    if (!_animation) // lessons show each part separately
        return;
    _animation->Play(ShowClip());
    _animation->speed = 1;
    showGui = true;
}

void GUIinGame2::FirstTap()
{
    const GameMissionController* const round = GameMissionController::Instance();
    if (PauseWindowObj->Owner().IsActive() || (round && !round->isWaitForTapBriffing))
        return;
    LogInfo(" -- FirstTap");
    tapToStartCorontine = StartRoutine(TapToStart());
    LeaveBriefing();
}

bool GUIinGame2::TakesTaps() const
{
    return !isComicsTutorNow && !Screens::isPreloaderShowed();
}

void GUIinGame2::LeaveBriefing()
{
    // Taps on the full-screen button have no effect from now on, but they would still count, and only the first tap in
    // a frame is accepted. Lifting one finger from the road could cancel another finger's tap on a button.
    tap->acceptsFastTaps = true;
    ShowBoosterPanel(false);
    UI_InGameUIs::instance().blackLines->HidePanels(true); // also slides in the HUD
}

Routine GUIinGame2::TapToStart()
{
    co_yield Seconds(0.1f);
    GameMissionController* const round = GameMissionController::Instance();
    if (!TakesTaps() || !round || PauseWindowObj->Owner().IsActive())
        co_return;
    round->PreFirstTap();
}

void GUIinGame2::EndlessModStart()
{
    if (instance && !UI_BoosterEnabler::HasChoice() && IsPlayerThere())
        instance->FirstTap();
}

void GUIinGame2::Pause()
{
    // Ignored while the HUD slides in or is covered. Lessons have no slide-in animation.
    if (_animation ? !showGui || _animation->NormalizedTime() <= 1 || !root->IsActive()
                   : !KeyMenu::CanBePressed(buttonPause->Get<Button>()))
        return;
    tapToStartCorontine.Stop();
    PauseWindowObj->Pause();
}

// Many players hold the throttle since the loading screen. This must not skip the choice of a booster.
static bool WantsToStart()
{
    return KeyMenu::WantsToContinue() || (KeyMenu::WantsToDrive() && !UI_BoosterEnabler::HasChoice());
}

void GUIinGame2::OnFrame()
{
    constexpr float fadeTime = 0.2f; // seconds
    briefingSigns->alpha =
        TakesTaps() ? MoveTowards(briefingSigns->alpha, 1, Clock::UnscaledFrameTime() / fadeTime) : 0;
    if (Input::WentDown(Key::Escape) || Input::WentDown(pauseKey))
        Pause();
    const GameMissionController* const round = GameMissionController::Instance();
    if (round && round->isWaitForTapBriffing && !showGui && TakesTaps() && KeyMenu::CanBePressed(tap.Get()) &&
        WantsToStart())
        FirstTap();
    if (Input::WentDown(Key::F3))
        Statistic();
    if (CarScript* const hit = TestVibration ? car() : nullptr)
        Damage::SendDamage(std::numeric_limits<float>::max(), /*ownerIndex*/ 0, *hit->GetRootNode(), DamageType::car);
}

void GUIinGame2::EndRace()
{
    root->SetActive(false);
}

void GUIinGame2::Show(const Ref<Object>& element, bool isShow)
{
    if (element)
        element->SetActive(isShow);
}

void GUIinGame2::ShowBoosterPanel(bool isShow)
{
    Show(boosterPanel, isShow);
}

void GUIinGame2::DisableTopPanels()
{
    Show(topPanelLeft, false);
    Show(topPanelRight, false);
}

void GUIinGame2::ReplacePlates(Object& plates)
{
    for (Object* const usual : topPanelLeft->Children())
        usual->SetActive(false);
    plates.SetParent(topPanelLeft.Get(), /*keepWorldPose=*/false);
    if (FreeView* const view = FreeView::current.Get())
        for (Object* const plate : plates.Children())
            view->covers.push_back(*plate);
}

void GUIinGame2::TapToContinueTutor()
{
    onTapToContinueTutor();
}

void GUIinGame2::FonceGoToMenu()
{
    if (GameMissionController* round = GameMissionController::Instance())
        round->EndGame(true);
}

void GUIinGame2::DisaebledAllcamera()
{
    root->SetActive(!root->IsActive());
    Clock::SetScale(root->IsActive() ? 1 : 0);
}

// Thumbs are the same size on a tablet as on a phone, so large screens need smaller controls.
void GUIinGame2::FitScreen()
{
    GameCacher::ResolutionCalc();
    const float height = float(Screen::Lines()), inches = height / GetDPI();
    LogInfo("height: ", height, "\tdpi:", GetDPI(), "\tmultipler:", normalSizeForUI / inches);
    if (inches <= normalSizeForUI)
        return;
    const float scale = normalSizeForUI / inches * GameCacher::customUImultipler;
    LogInfo("MULTIPLER ", scale, "\nh: ", Screen::height, "\tdpi:", GetDPI());
    for (std::size_t i = 0; i < ScalingButton.size(); ++i)
    {
        if (!ScalingButton[i])
            continue;
        ScalingButton[i]->SetLocalScale(Vector3(scale));
        Rectangle& place = Rectangle::Of(*ScalingButton[i]);
        if (i != Abilities)
            place.SetAnchoredPosition(place.AnchoredPosition() * scale);
    }
}

float GUIinGame2::GetDPI()
{
    return Screen::Density();
}

DESCRIBE(GUIinGame2, Component, startHint, position, positionText, info, infoText, timeText, counter, timerPU, FinalLap,
         tutorText, timerPuObject, wrongWayObject, tutorAnim, waitPlayersPanel, connectionProblemMessage,
         statisticPanel, statisticText, titles, messager, KillController, footballPart, materialPanels, news,
         abilityButtonRocket, abilityButtonMine, abilityButtonNitro, abilityRocket, abilityMine, abilityNitro,
         canvasMap, progressCount, buttonPause, boosterPanel, briefingSigns, boosters, tapToContinueObject, root,
         topPanelLeft, topPanelRight, LeftBotPanel, RigtBotPanel, endRaceWindow, CanvasButtonControll,
         bigArrowsControll, bigArrowsControllTormoz, ScalingButton, PauseWindowObj, _animation, wheel, stick, tap,
         UseAbility, AbilityRocket, AbilityMine, AbilityNitro, FirstTap, Pause, ShowGUI, TapToContinueTutor,
         FonceGoToMenu, DisaebledAllcamera, Statistic, TestVibration);
