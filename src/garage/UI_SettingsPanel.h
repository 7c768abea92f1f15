#pragma once
#include "garage/BoxholdWindow.h"
#include "vehicle/CarNeighbours.h"

class Slider;
class Toggle;
class UI_Switcher;
class UI_SwitcherController;

// The player's settings, each under its own preference and read anew whenever it is asked for; and the window that
// changes them, in the garage and over a paused round.
class UI_SettingsPanel : public BoxholdUI::BoxholdWindow
{
public:
    using ControlType = CarNeighbours::ControlType;
    static ControlType controlType();
    static void SetControlType(ControlType type);
    static bool isAutoMoving();
    static void SetIsAutoMoving(bool on);
    static bool isControlArrows();
    static bool isControlAutomove(); // the car gives gas by itself
    static bool isAutomoveForced();  // arrows on the screen leave no finger for the gas
    static bool drivesByKeys();      // or with a gamepad, not by what is on the screen
    static void SetDrivesByKeys(bool on);
    static bool isFlip(); // mirrored, for left-handed play
    static void SetIsFlip(bool on);
    static int language();
    static void SetLanguage(int language);
    static int quality(); // 0 balanced, 1 fast, 2 best: as it is stored
    static int QualityByWeight(int quality) { return quality < 2 ? 1 - quality : quality; } // as it is shown, and back
    static void SetQuality(int quality);
    static void ApplyQuality();
    static void ApplyAudioSettings();
    static float musicVolume(); // 0 to 1; full until somebody says else
    static float soundVolume();
    static int rate(); // 0 until the player has rated the game
    static void SetRate(int stars);

    static inline Ref<UI_SettingsPanel> instance;
    static inline Signal<bool> onInGamePauseSettings; // they open over a paused round, or close
    void SetVisible(bool isVisible) override;
    void ApplyComand(BoxholdUI::BoxholdCommands command) override;
    void SetButtonsEnabled(bool shown); // those for the garage, until the window is shown or hidden again

    // --- of its controls
    void SetIsFlipControlls(bool on);
    void SetIsAutoMovilgNonStatic(bool on);
    void SetIsSound(bool on);
    void SetIsMusic(bool on);
    void SetSound(float volume);
    void SetMusic(float volume);
    void ChangeColorCorrection(bool on); // of the round, until it ends
    void ResetProgress();
    void Quit();        // in full screen the mouse has no other way out
    void OpenProfile(); // the tab beside it
    void OpenLeaderboard();
    void OpenAchivements() { OpenLeaderboard(); } // they stand in the same window
    void OpenSupport();
    void OpenCredits();

private:
    void OnCreated() override { StayAsOnly(instance); }
    void OnEnabled() override;
    void OnDisabled() override;
    void UpdateVisual();
    Ref<Object> buttonsPanel, actions, tabs; // for the garage
    Ref<Object> title, colorLine;            // in rounds
    Ref<UI_Switcher> languageSwitcher, qualitySwitcher;
    Ref<UI_SwitcherController> controlSwither;
    Ref<Toggle> flipControllsToggle, autoMovingToggle, soundToggle, musicToggle, colorToggle;
    Ref<Slider> sfxSlider, musicSlider;
};
