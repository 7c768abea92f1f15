#pragma once
#include "garage/BoxholdWindow.h"
#include "vehicle/CarServices.h"

class Slider;
class Toggle;
class UI_Switcher;
class UI_SwitcherController;

// The player's settings, and the window that changes them. It opens in the garage and from the pause menu of a round.
// The settings are stored as preferences, and read on every call.
class UI_SettingsPanel : public BoxholdUI::BoxholdWindow
{
public:
    using ControlType = CarServices::ControlType;
    static ControlType controlType();
    static void SetControlType(ControlType type);
    static bool isAutoMoving(); // the stored setting; see isControlAutomove()
    static void SetIsAutoMoving(bool on);
    static bool isControlArrows();
    static bool isControlAutomove(); // the car accelerates automatically
    static bool isAutomoveForced();  // on-screen arrows leave no finger for the throttle
    static bool drivesByKeys();      // the player uses the keyboard or a gamepad, not the on-screen controls
    static void SetDrivesByKeys(bool on);
    static bool isFlip(); // mirrored controls, for left-handed players
    static void SetIsFlip(bool on);
    static int language();
    static void SetLanguage(int language);
    static int quality(); // as stored: 0 medium, 1 low, 2 high
    // Converts the stored value to the one shown (0 low, 1 medium, 2 high), and back.
    static int QualityByWeight(int quality) { return quality < 2 ? 1 - quality : quality; }
    static void SetQuality(int quality);
    static void ApplyQuality();
    static void ApplyAudioSettings();
    static float musicVolume(); // 0 to 1, by default 1
    static float soundVolume();
    static int rate(); // 0 until the player has rated the game; stored in the profile
    static void SetRate(int stars);

    static inline Ref<UI_SettingsPanel> instance;
    // Sends true when the settings open from the pause menu of a round, false when they close.
    static inline Signal<bool> onInGamePauseSettings;
    void SetVisible(bool isVisible) override;
    void ApplyComand(BoxholdUI::BoxholdCommands command) override;
    void SetButtonsEnabled(bool shown); // shows or hides what only the garage needs, until the next SetVisible()

    // --- called by its controls
    void SetIsFlipControlls(bool on);
    void SetIsAutoMovilgNonStatic(bool on);
    void SetIsSound(bool on);
    void SetIsMusic(bool on);
    void SetSound(float volume);
    void SetMusic(float volume);
    void ChangeColorCorrection(bool on); // for the current round only
    void ResetProgress();
    void Quit();
    void OpenProfile();
    void OpenLeaderboard();
    void OpenAchivements() { OpenLeaderboard(); } // both are in the same window
    void OpenSupport();
    void OpenCredits();

private:
    void OnCreated() override { KeepSingleInstance(instance); }
    void OnEnabled() override;
    void OnDisabled() override;
    void UpdateVisual();
    Ref<Object> buttonsPanel, actions, tabs; // only visible in the garage
    Ref<Object> title, colorLine;            // only visible in rounds
    Ref<UI_Switcher> languageSwitcher, qualitySwitcher;
    Ref<UI_SwitcherController> controlSwither;
    Ref<Toggle> flipControllsToggle, autoMovingToggle, soundToggle, musicToggle, colorToggle;
    Ref<Slider> sfxSlider, musicSlider;
};
