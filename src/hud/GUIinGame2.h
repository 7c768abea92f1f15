#pragma once
// The interface over a running round. Rounds write its elements by modes/RoundHud.h, tutorials and windows by
// themselves; power-ups that the player uses come back as events. One comes with each level; rounds also run without.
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
    void SetPlayer(IControlReciver& player); // also gives the player's power-ups their buttons and icons
    Ref<IControlReciver> reservCar;
    CarScript* car() const;
    CarScript* GetPlayerCar() const { return car(); }
    bool isEnabledControl = false;        // the steering control acts
    Signal<int, int> onAbilityActivation; // slot, and the driver's place among the players
    void UseAbility(int slot);
    void AbilityRocket() { UseAbility(0); }
    void AbilityMine() { UseAbility(1); }
    void AbilityNitro() { UseAbility(2); }

    // --- the round's course
    void FirstTap();        // ends the briefing; comes by itself after 5 to 7 s
    bool TakesTaps() const; // neither the loading picture nor a tutorial lies over the round
    void LeaveBriefing();
    static void EndlessModStart();
    void Pause();              // once all is in place
    void ShowGUI(bool isShow); // all of it slides in
    bool showGui = false;
    void EndRace(); // hides all of it
    void ShowBoosterPanel(bool isShow);
    void DisableTopPanels();
    void ReplacePlates(Object& plates); // of place and time, by those of another mode; they slide in as those do
    void TapToContinueTutor();
    static inline Signal<> onTapToContinueTutor;
    bool isComicsTutorNow = false; // taps belong to a tutorial
    void FonceGoToMenu();
    void DisaebledAllcamera();  // on and off: a still picture without the interface, for developers
    bool TestVibration = false; // tries out the hardest hit there is, all the time

    // --- texts: RoundTexts.cpp
    void SetPlayerPosition(int place, int count, std::string_view name);
    void SetPositionText(std::string_view text);
    void SetInfoText(std::string_view text); // laps or score
    void ShowTime(float seconds);            // 1:05.43
    void ShowPing(float seconds);
    static std::string FloatToTimeString(float seconds, bool isShowMiliseconds);
    static std::string FloatToPingString(float seconds);
    void showFinalLap(); // the words in FinalLap, for 3 s
    void ShowGoalMessage(int teamIndex, const std::string& driverName);
    void showWrongWay(); // for 3 s
    void HideWrongWay();
    Routine HideItems();                                                             // that sign, a moment later
    void SendMessageUI(float seconds, const std::string& text, int timer, int size); // once the round has loaded
    Routine WaitSend(float seconds, std::string text, int timer, int size);
    void ShowDisconnectedPlayer(const std::string& name);
    void SetNetworkConnectionProblem(bool isProblem);
    void ShowWaitPlayersPanel(bool isShow);
    void Statistic(); // on and off

    Ref<Text> position, positionText, info, infoText; // labels and values
    Ref<Text> startHint;                              // counts down until the briefing ends by itself
    Ref<Text> timeText, counter, timerPU, FinalLap, tutorText;
    Ref<Object> timerPuObject, wrongWayObject, tutorAnim, waitPlayersPanel, connectionProblemMessage;
    Ref<AnimationPlayer> posNumAnimation, lapsNumAnimation; // when the value changes
    Ref<Object> statisticPanel;
    Ref<Text> statisticText;

    // --- widgets
    Ref<Object> titles;                     // holds the names over cars
    Ref<UI_Message> messager;               // toasts
    Ref<KillMenuController> KillController; // knock-outs
    Ref<UI_FootballInterface> footballPart;
    std::vector<Ref<MaterialPanel>> materialPanels; // timed messages
    Ref<MaterialPanel> news;                        // only the last of them counts
    Ref<AbilityButtonGamma> abilityButtonRocket, abilityButtonMine, abilityButtonNitro;
    Ref<Image> abilityRocket, abilityMine, abilityNitro; // their icons
    Ref<SteeringWheelGamma> steeringWheel;
    Ref<Object> canvasMap;
    Ref<Image> progressCount; // of a delivery
    Ref<Object> buttonPause, tapToContinueObject;
    Ref<Object> boosterPanel, boosters; // the briefing's signs; the choice among them, for who owns some
    Ref<Fade> briefingSigns;            // seen as soon as they can be pressed
    Ref<Object> root, topPanelLeft, topPanelRight, LeftBotPanel, RigtBotPanel, endRaceWindow;
    Ref<Object> CanvasButtonControll, bigArrowsControll, bigArrowsControllTormoz;
    std::vector<Ref<Object>> ScalingButton; // grow smaller on large screens; 1 is the group of ability buttons
    Ref<PauseWindow> PauseWindowObj;
    RoutineHandle tapToStartCorontine;

    // --- control schemes: Controls.cpp
    void SetControll(int controlType); // of the settings
    void FlipControll();               // mirrored for left-handed play, or not
    void CheckAutomove();              // lets go of the gas; the car may still give it by itself
    struct CarControlState             // only a record: PlayerInputReciver drives the car
    {
        float lastChangeTime = 0; // of the wheel, since the level loaded
        bool isBackButtonHold = false, isSteeringWheelHold = false;
        float steeringWheelAngle = 0, steeringWheelMagnitude = 0;
    };
    std::array<CarControlState, 2> wheelControls;
    CarControlState& guiWheelControl = wheelControls[0];     // on the screen
    CarControlState& joysticWheelControl = wheelControls[1]; // a gamepad's stick
    void SteeringWheelDrop(int slot);
    void UseAcceleration(bool isUseAcc, int slot, float power);
    void UseSteeringWheel(int slot);
    void UseSteeringWheel(float angle, float magnitude, int slot);
    void SetSteeringWheelAngle(float angle, int slot);
    void StartTormoz(int slot); // the brake
    void StopTormoz(int slot);
    void Tormoz(bool isHeld);
    bool isBackNow = false;
    bool isBack() const { return isBackNow; }
    float avtoAngle = 0; // heading when the wheel was let go, degrees
    float lastAngle = 0; // of the wheel

    // --- screen
    static float GetDPI();
    static constexpr float normalSizeForUI = 3.3f; // inches of the shorter side

private:
    void OnCreated() override;
    void OnStarted() override;
    static void Show(const Ref<Object>& element, bool isShow); // a missing element is skipped
    void ShowIcons();                                          // of the player's power-ups
    void FitScreen();
    void OnFrame() override;
    Routine WaitForShow();
    Routine ShowForAWhile(Ref<Object> sign);
    RoutineHandle wrongWaySign;
    std::string shownPosition, shownInfo; // without their style
    Routine TapToStart();
    template <class T>
    void Turn(T CarControlState::*what, T value, int slot); // of the wheel
    static constexpr std::size_t Abilities = 1;             // in ScalingButton; the others stand on the opposite side
    double levelStart = 0;
    Key pauseKey{}; // of a gamepad, beside the back key
    Ref<Animator> _animation;
    Ref<Button> tap;                      // anywhere
    Ref<SteeringWheelGamma> wheel, stick; // one of them is the steering control
};
