#pragma once
// HUD of a running round. Rounds use it through modes/RoundHud.h; lessons and windows access it directly. Each round
// and lesson creates its own HUD, but rounds also work without one.
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/maths/Maths.h"
#include "vehicle/IControlReciver.h"

#include <array>

class AbilityButtonGamma;
class AnimationPlayer;
class Animator;
class Button;
class Fade;
class Image;
class KillMenuController;
class MaterialPanel;
class PauseWindow;
class SteeringWheelGamma;
class Text;
enum class Key : uint8_t;
class UI_FootballInterface;
class UI_Message;

class GUIinGame2 : public Component
{
public:
    using IControlReciver = ::IControlReciver;
    static inline Ref<GUIinGame2> instance; // the newest

    // --- the player's car
    void SetPlayer(IControlReciver& player); // also connects the player's power-ups with their buttons
    Ref<IControlReciver> reservCar;
    CarScript* car() const; // may be null
    CarScript* GetPlayerCar() const { return car(); }
    bool isEnabledControl = false;        // false: UseSteeringWheel ignores new angles
    Signal<int, int> onAbilityActivation; // slot, index of the driver
    void UseAbility(int slot);
    void AbilityRocket() { UseAbility(0); }
    void AbilityMine() { UseAbility(1); }
    void AbilityNitro() { UseAbility(2); }

    // --- course of the round
    void FirstTap();        // ends the briefing; called automatically after a countdown
    bool TakesTaps() const; // false while the loading screen or a tutorial covers the round
    void LeaveBriefing();
    static void EndlessModStart();
    void Pause();              // ignored until the HUD has slid in
    void ShowGUI(bool isShow); // slides in the HUD, whatever the argument; no effect in lessons
    bool showGui = false;
    void EndRace(); // hides the whole HUD
    void ShowBoosterPanel(bool isShow);
    void DisableTopPanels();
    // Replaces the panels for place and time with those of the current mode, which then slide in with the HUD.
    void ReplacePlates(Object& plates);
    void TapToContinueTutor();
    static inline Signal<> onTapToContinueTutor;
    bool isComicsTutorNow = false; // a tutorial handles the taps
    void FonceGoToMenu();
    void DisaebledAllcamera();  // for developers: toggles a frozen frame without the HUD
    bool TestVibration = false; // for developers: hits the car with maximum damage in every frame

    // --- texts: RoundTexts.cpp
    void SetPlayerPosition(int place, int count, std::string_view name);
    void SetPositionText(std::string_view text);
    void SetInfoText(std::string_view text); // laps or score
    void ShowTime(float seconds);            // "1:05:43" is 1 min 5.43 s
    void ShowPing(float seconds);
    static std::string FloatToTimeString(float seconds, bool isShowMiliseconds);
    static std::string FloatToPingString(float seconds);
    void showFinalLap(); // shows the text in FinalLap for 3 s
    void ShowGoalMessage(int teamIndex, const std::string& driverName);
    void showWrongWay(); // for 3 s
    void HideWrongWay();
    Routine HideItems(); // hides the wrong-way sign after 0.2 s
    // Shows a timed message after at least 3 s, as soon as the round has loaded, the HUD is visible and a panel is
    // free.
    void SendMessageUI(float seconds, const std::string& text, int timer, int size);
    Routine WaitSend(float seconds, std::string text, int timer, int size);
    void ShowDisconnectedPlayer(const std::string& name);
    void SetNetworkConnectionProblem(bool isProblem);
    void ShowWaitPlayersPanel(bool isShow);
    void Statistic(); // toggles the statistics

    Ref<Text> position, positionText, info, infoText; // labels and values; `position` is null in all scenes
    Ref<Text> startHint;                              // countdown to the automatic end of the briefing
    Ref<Text> timeText, counter, timerPU, FinalLap, tutorText;
    Ref<Object> timerPuObject, wrongWayObject, tutorAnim, waitPlayersPanel, connectionProblemMessage;
    Ref<AnimationPlayer> posNumAnimation, lapsNumAnimation; // played when the value changes
    Ref<Object> statisticPanel;
    Ref<Text> statisticText;

    // --- widgets
    Ref<Object> titles;                     // parent of the name tags above cars
    Ref<UI_Message> messager;               // toasts
    Ref<KillMenuController> KillController; // knock-outs
    Ref<UI_FootballInterface> footballPart;
    std::vector<Ref<MaterialPanel>> materialPanels; // timed messages
    Ref<MaterialPanel> news;                        // a new message replaces the current one
    Ref<AbilityButtonGamma> abilityButtonRocket, abilityButtonMine, abilityButtonNitro;
    Ref<Image> abilityRocket, abilityMine, abilityNitro;
    Ref<SteeringWheelGamma> steeringWheel;
    Ref<Object> canvasMap;
    Ref<Image> progressCount; // progress of a delivery
    Ref<Object> buttonPause, tapToContinueObject;
    // The UI of the briefing, and the booster selection in it, which is hidden if the player owns no useful booster.
    Ref<Object> boosterPanel, boosters;
    Ref<Fade> briefingSigns; // fades in the signs of the briefing as soon as they can be pressed
    Ref<Object> root, topPanelLeft, topPanelRight, LeftBotPanel, RigtBotPanel, endRaceWindow;
    Ref<Object> CanvasButtonControll, bigArrowsControll, bigArrowsControllTormoz;
    std::vector<Ref<Object>> ScalingButton; // groups of controls, scaled down on large screens
    Ref<PauseWindow> PauseWindowObj;
    RoutineHandle tapToStartCorontine;

    // --- control schemes: Controls.cpp
    void SetControll(int controlType); // UI_SettingsPanel::ControlType
    void FlipControll();               // mirrors the controls if the player has chosen that
    void CheckAutomove();              // releases the throttle; the car can still accelerate automatically
    // A record of the input. The car is driven by PlayerInputReciver.
    struct CarControlState
    {
        float lastChangeTime = 0; // last change of the wheel, in seconds since the HUD was created
        bool isBackButtonHold = false, isSteeringWheelHold = false;
        float steeringWheelAngle = 0, steeringWheelMagnitude = 0;
    };
    std::array<CarControlState, 2> wheelControls;
    CarControlState& guiWheelControl = wheelControls[0];     // touch controls
    CarControlState& joysticWheelControl = wheelControls[1]; // a gamepad's stick; not used at present
    void SteeringWheelDrop(int slot);
    void UseAcceleration(bool isUseAcc, int slot, float power);
    void UseSteeringWheel(int slot);
    void UseSteeringWheel(float angle, float magnitude, int slot);
    void SetSteeringWheelAngle(float angle, int slot);
    void StartTormoz(int slot); // brake
    void StopTormoz(int slot);
    void Tormoz(bool isHeld);
    bool isBackNow = false;
    bool isBack() const { return isBackNow; }
    float avtoAngle = 0; // heading in degrees when the wheel was released
    float lastAngle = 0; // last angle of the wheel, degrees

    // --- screen
    static float GetDPI();
    // Shorter side of the screen in inches. On larger screens, the controls shrink.
    static constexpr float normalSizeForUI = 3.3f;

private:
    void OnCreated() override;
    void OnStarted() override;
    static void Show(const Ref<Object>& element, bool isShow); // a missing element is skipped
    void ShowIcons();
    void FitScreen();
    void OnFrame() override;
    Routine WaitForShow();
    Routine ShowForAWhile(Ref<Object> sign);
    RoutineHandle wrongWaySign;
    std::string shownPosition, shownInfo; // without markup
    Routine TapToStart();
    template <class T>
    void Turn(T CarControlState::* what, T value, int slot); // changes a value of the wheel
    static constexpr std::size_t Abilities = 1; // index in ScalingButton; the other groups are on the opposite side
    double levelStart = 0;
    Key pauseKey{}; // gamepad button that pauses, like Escape
    Ref<Animator> _animation;
    Ref<Button> tap;                      // full-screen button that ends the briefing
    Ref<SteeringWheelGamma> wheel, stick; // steeringWheel is one of them
};
