#include "garage/UI_SettingsPanel.h"

#include "app/AudioSystemManager.h"
#include "app/Constants.h"
#include "app/Screens.h"
#include "engine/app/Browser.h"
#include "engine/core/World.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/drawing/Drawing.h"
#include "engine/input/Input.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Texts.h"
#include "garage/GameServicesWindow.h"
#include "garage/TopPanelWindow.h"
#include "garage/UI_Switcher.h"
#include "profile/PlayerScript.h"
#include "ui/ModalWindows.h"

using namespace BoxholdUI;

static constexpr const char *prefKeyControllType = "prefKeyControllType", *prefKeyAutoMoving = "autoMoving",
                            *prefKeyFlipControll = "flipControll", *prefKeyDrivesByKeys = "drivesByKeys",
                            *prefKeyQuality = "qualitySettings", *prefKeyLanguage = "languageSettings";

// ----------------------------------------------------------------------------------------------------- stored settings
UI_SettingsPanel::ControlType UI_SettingsPanel::controlType()
{
    return ControlType(Preferences::GetInt(prefKeyControllType, int(ControlType::arrows)));
}

void UI_SettingsPanel::SetControlType(ControlType type)
{
    Preferences::SetInt(prefKeyControllType, int(type));
}

bool UI_SettingsPanel::isAutoMoving()
{
    return Preferences::GetInt(prefKeyAutoMoving, 1) != 0;
}

void UI_SettingsPanel::SetIsAutoMoving(bool on)
{
    Preferences::SetInt(prefKeyAutoMoving, on);
}

bool UI_SettingsPanel::isControlAutomove()
{
    return isAutoMoving() || isAutomoveForced();
}

bool UI_SettingsPanel::isControlArrows()
{
    const ControlType type = controlType();
    return type == ControlType::arrows || type == ControlType::arrowsBig;
}

bool UI_SettingsPanel::isAutomoveForced()
{
    return isControlArrows() && !drivesByKeys();
}

// Until the first round, assumes that a player who got here by touch will also drive by touch.
bool UI_SettingsPanel::drivesByKeys()
{
    return Preferences::GetInt(prefKeyDrivesByKeys, Input::LastUsed() != Device::Fingers) != 0;
}

void UI_SettingsPanel::SetDrivesByKeys(bool on)
{
    Preferences::SetInt(prefKeyDrivesByKeys, on);
}

bool UI_SettingsPanel::isFlip()
{
    return Preferences::GetInt(prefKeyFlipControll) != 0;
}

void UI_SettingsPanel::SetIsFlip(bool on)
{
    Preferences::SetInt(prefKeyFlipControll, on);
}

int UI_SettingsPanel::language()
{
    return Truncate(Preferences::GetFloat(prefKeyLanguage, float(Texts::Language())));
}

void UI_SettingsPanel::SetLanguage(int language)
{
    Preferences::SetFloat(prefKeyLanguage, float(language));
    Texts::SetLanguage(language);
}

int UI_SettingsPanel::quality()
{
    constexpr float medium = 0, low = 1;
    return Truncate(Preferences::GetFloat(prefKeyQuality, Drawing::hasCard ? medium : low));
}

void UI_SettingsPanel::SetQuality(int quality)
{
    Preferences::SetFloat(prefKeyQuality, float(quality));
    ApplyQuality();
}

void UI_SettingsPanel::ApplyQuality()
{
    constexpr std::array steps{Quality::Medium, Quality::Low, Quality::High}; // indexed by the stored value
    Drawing::quality = steps[std::size_t(std::clamp(quality(), 0, int(steps.size()) - 1))];
    Constants::instance().isLowWuality = Drawing::quality == Quality::Low;
}

void UI_SettingsPanel::ApplyAudioSettings()
{
    AudioSystemManager::InitAudio();
    AudioSystemManager::musicManager->ApplyAudioSettings();
}

float UI_SettingsPanel::musicVolume()
{
    return Preferences::GetFloat(AudioSystemManager::prefKeyMusicVolume, 1);
}

float UI_SettingsPanel::soundVolume()
{
    return Preferences::GetFloat(AudioSystemManager::prefKeySoundVolume, 1);
}

int UI_SettingsPanel::rate()
{
    return PlayerScript::playerScript().data.gameStarsRate;
}

void UI_SettingsPanel::SetRate(int stars)
{
    PlayerScript::playerScript().data.gameStarsRate = stars;
    PlayerScript::playerScript().Save();
}

// -------------------------------------------------------------------------------------------------------------- window
void UI_SettingsPanel::OnEnabled()
{
    onInGamePauseSettings.Add(this, &UI_SettingsPanel::SetVisible);
}

void UI_SettingsPanel::OnDisabled()
{
    onInGamePauseSettings.RemoveAll(this);
}

void UI_SettingsPanel::ApplyComand(BoxholdCommands command)
{
    SetVisible(command == BoxholdCommands::settings);
}

void UI_SettingsPanel::SetVisible(bool isVisible)
{
    const bool isInGarage = Screens::IsGarageShown();
    SetButtonsEnabled(isInGarage);
    title->SetActive(!isInGarage);
    const ColorGrading* const colors = World::FindOne<ColorGrading>();
    colorLine->SetActive(!isInGarage && colors && colors->blend > 0); // otherwise the switch would change nothing
    const bool closes = IsVisible() && !isVisible;
    BoxholdWindow::SetVisible(isVisible);
    if (closes)
        Preferences::Save(); // the game might be killed at any time
    if (isVisible)
        UpdateVisual();
}

void UI_SettingsPanel::SetButtonsEnabled(bool shown)
{
    for (const Ref<Object>& part : {buttonsPanel, tabs, actions})
        part->SetActive(shown);
}

void UI_SettingsPanel::UpdateVisual()
{
    const auto languages = Texts::Languages();
    languageSwitcher->avaibleValues.assign(languages.begin(), languages.end());
    languageSwitcher->SetCurrentValue(language());
    qualitySwitcher->SetCurrentValue(QualityByWeight(quality()));

    AudioSystemManager::InitAudio();
    const AudioSystemManager& audio = *AudioSystemManager::musicManager;
    sfxSlider->SetValue(soundVolume());
    musicSlider->SetValue(musicVolume());
    soundToggle->SetValue(audio.isSound());
    musicToggle->SetValue(audio.isMusic());
    sfxSlider->interactable = audio.isSound();
    musicSlider->interactable = audio.isMusic();

    flipControllsToggle->SetValue(isFlip());
    autoMovingToggle->SetValue(isAutoMoving());
    const ColorGrading* const colors = World::FindOne<ColorGrading>();
    colorToggle->SetValue(colors && colors->IsOn());
    controlSwither->SetFlipControl(isFlip());
    controlSwither->SetControlType(controlType());
}

void UI_SettingsPanel::OpenProfile()
{
    AudioSystemManager::ClickSound("ui_tab");
    ClearStack();
    Push(BoxholdCommands::profile);
}

void UI_SettingsPanel::OpenLeaderboard()
{
    AudioSystemManager::ClickSound();
    GameServicesWindow::Open();
}

void UI_SettingsPanel::OpenSupport()
{
    constexpr const char* page = "ID_ui_help_page"; // optional text: address of a web page
    AudioSystemManager::ClickSound();
    if (!Texts::Has(page, "ui") || !Browser::Open(Texts::Get(page, "ui")))
        ModalWindows::Message(Texts::Get("ID_ui_help", "ui"), Texts::Get("ID_ui_help_desc", "ui"));
}

void UI_SettingsPanel::OpenCredits()
{
    AudioSystemManager::ClickSound();
    Push(BoxholdCommands::credits);
}

void UI_SettingsPanel::SetIsFlipControlls(bool on)
{
    SetIsFlip(on);
    controlSwither->SetFlipControl(on);
}

void UI_SettingsPanel::SetIsAutoMovilgNonStatic(bool on)
{
    SetIsAutoMoving(on);
}

void UI_SettingsPanel::SetIsSound(bool on)
{
    AudioSystemManager::musicManager->SetIsSound(on);
    sfxSlider->interactable = on;
}

void UI_SettingsPanel::SetIsMusic(bool on)
{
    AudioSystemManager::musicManager->SetIsMusic(on);
    musicSlider->interactable = on;
}

void UI_SettingsPanel::SetSound(float volume)
{
    AudioSystemManager::musicManager->SetVolumeSFX(volume);
}

void UI_SettingsPanel::SetMusic(float volume)
{
    AudioSystemManager::musicManager->SetVolumeMusic(volume);
}

void UI_SettingsPanel::ChangeColorCorrection(bool on)
{
    if (ColorGrading* colors = World::FindOne<ColorGrading>())
        colors->SetOn(on);
}

void UI_SettingsPanel::ResetProgress()
{
    AudioSystemManager::ClickSound();
    TopPanelWindow::instance->BtnClearSaves();
}

void UI_SettingsPanel::Quit()
{
    AudioSystemManager::ClickSound();
    TopPanelWindow::AskToQuit();
}

DESCRIBE(UI_SettingsPanel, BoxholdWindow, buttonsPanel, actions, tabs, title, OpenProfile, OpenLeaderboard, OpenSupport,
         OpenCredits, languageSwitcher, qualitySwitcher, controlSwither, flipControllsToggle, autoMovingToggle,
         soundToggle, musicToggle, sfxSlider, musicSlider, SetIsFlipControlls, SetIsAutoMovilgNonStatic, SetIsSound,
         SetIsMusic, SetSound, SetMusic, ResetProgress, Quit, colorLine, colorToggle, ChangeColorCorrection);
