#pragma once
#include "engine/core/Component.h"

class EndDeliveryWindow;
class GameMissionController;
class PauseWindow;
class RaceRewardsWindow;
class Shape;
class UI_InGameBlackLines;
class UI_TrashBallFinishScreen;

// Windows on top of a round: pause, finish, results and rewards. Created once and reused in every round.
class UI_InGameUIs : public Component
{
public:
    static UI_InGameUIs& instance(); // created on first use
    Ref<UI_InGameBlackLines> blackLines;
    Ref<PauseWindow> pause;
    Ref<UI_TrashBallFinishScreen> finish;
    Ref<EndDeliveryWindow> deliveryWin, deliveryFail;
    Ref<RaceRewardsWindow> rewards;

    void BeginResults(const Object& first);    // hides the other windows and dims the round
    void ShowResults(std::string_view window); // window: name of its object
    void ShowRewards();
    void HideAllExceptOne(const Object* notHide);
    static void CloseAll(); // call it when the round is left
    static bool HasBars();  // the dark bars at the top and bottom are visible

    static void ShowNoAddMessage(std::string_view mess); // says why there is no video; not used yet

    // --- connection light in the corner, visible from the first call until the round is left; not used yet
    enum class InternetState
    {
        notConnected,
        connecting,
        OK
    };
    void SetInternetState(InternetState state);

    // --- ways to end a round
    static void LeaveRound();   // returns to the garage
    static void HideLevel();    // call it before the next screen opens
    static void RestartRound(); // costs fuel
    // Shows the button and its price if the round allows restarts, which no round does at present.
    static void ShowRestart(Object& button, const GameMissionController& round);

    // --- tip for players who lose in the campaign against bots with full health: the first time, then every fifth
    static bool IsTimeToShowHelpMessage(); // counts down, so call it once for each round
    static int HelpMessageShowsSount();    // rounds until the next tip
    static constexpr const char* kHelpMessageShowsSount = "HelpMessageShowsSount";

private:
    std::vector<Ref<Object>> listOfPanels;
    Ref<Shape> networkStateStatus;
    static inline Ref<UI_InGameUIs> _instance;
};
