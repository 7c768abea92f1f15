#include "flow/GameCacher.h"

#include "app/AudioSystemManager.h"
#include "app/GameConfig.h"
#include "engine/app/Browser.h"
#include "engine/app/Screen.h"
#include "engine/core/Clock.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Sprite.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Texts.h"
#include "flow/TutorialFlow.h"
#include "garage/UI_SettingsPanel.h"

static constexpr const char* SplashPicture = "loading/start";

void GameCacher::ResolutionCalc()
{
    if (std::exchange(isUsed, true))
        return;
    Screen::neverSleeps = true;
    Screen::targetFrameRate = 60;
    screenHardHeight = float(Screen::Lines());
    screenScale = Clamp01(float(kMaxResolution) / screenHardHeight);
    Screen::maxWorldLines = kMaxResolution; // keeps this limit if the window grows
}

void GameCacher::SpecialSettings::ApplySettings() const
{
    screenScale = scrScale;
    Screen::maxWorldLines = Truncate(scrScale * float(Screen::Lines()));
    Screen::targetFrameRate = targetFPS;
    GameCacher::customUImultipler = customUImultipler;
}

void GameCacher::ApplyLanguage()
{
    Texts::SetLanguage(Truncate(Preferences::GetFloat("languageSettings", float(Texts::Language()))));
}

void GameCacher::OnStarted()
{
    GDPRwindow->SetActive(false);
    GameConfig::instance();
    startPanel->SetActive(true);
    Clock::SetScale(1);
    ResolutionCalc();
    UI_SettingsPanel::ApplyAudioSettings();
    UI_SettingsPanel::ApplyQuality();
    CheckGDPR();
}

void GameCacher::CheckGDPR()
{
    ApplyLanguage();
    const bool isAgreed = Preferences::GetInt(kGDPR, -1) >= 0;
    GDPRwindow->SetActive(!isAgreed);
    if (isAgreed)
        StartRoutine(StartLoadScene());
}

void GameCacher::ConfirmGDPR()
{
    AudioSystemManager::ClickSound();
    Preferences::SetInt(kGDPR, 1);
    Preferences::Save(); // otherwise the player would be asked again if the game is killed in the first lesson
    CheckGDPR();
}

void GameCacher::OpenURL()
{
    constexpr const char* page = "ID_ui_policy_page"; // optional text: address of a web page to open instead
    AudioSystemManager::ClickSound();
    const bool isOpen = policyWindow->IsSwitchedOn(); // if true, the window's close button has called this function
    if (isOpen || !Texts::Has(page, "ui") || !Browser::Open(Texts::Get(page, "ui")))
        policyWindow->SetActive(!isOpen);
}

Routine GameCacher::StartLoadScene()
{
    co_yield Seconds(1);
    co_yield EndOfFrame();
    Sprites::SetToScreen(SplashPicture);
    const std::string splash = Sprites::Exists(SplashPicture) ? SplashPicture : "";
    TutorialFlow::Continue(splash);
}

void UI_GameCacherLogoPos::OnFrame()
{
    const float wideness = InverseLerp(4.f / 3, 16.f / 9, float(Screen::width) / float(Screen::height));
    Rectangle::Of(Owner()).SetAnchoredX(Lerp(xPosAt43, xPosAt169, wideness));
}

DESCRIBE(GameCacher, Component, GDPRwindow, policyWindow, startPanel, ConfirmGDPR, OpenURL);
DESCRIBE(UI_GameCacherLogoPos, Component, xPosAt169, xPosAt43);
