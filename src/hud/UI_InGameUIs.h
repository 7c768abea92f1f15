#pragma once
#include "engine/core/Component.h"

class EndDeliveryWindow;
class GameMissionController;
class PauseWindow;
class RaceRewardsWindow;
class Shape;
class UI_InGameBlackLines;
class UI_TrashBallFinishScreen;

// The windows over a round: pause, place, results and rewards. They are made once and serve every round.
class UI_InGameUIs : public Component
{
public:
    static UI_InGameUIs& instance(); // made on first use
    Ref<UI_InGameBlackLines> blackLines;
    Ref<PauseWindow> pause;
    Ref<UI_TrashBallFinishScreen> finish;
    Ref<EndDeliveryWindow> deliveryWin, deliveryFail;
    Ref<RaceRewardsWindow> rewards;

    void BeginResults(const Object& first);    // the round lies behind them from now on
    void ShowResults(std::string_view window); // by its object's name
    void ShowRewards();
    void HideAllExceptOne(const Object* notHide);
    static void CloseAll(); // with the round they belong to
    static bool HasBars();  // dark ones, above and below what is shown

    static void ShowNoAddMessage(std::string_view mess); // such as why there is no video

    // --- a lamp in the corner, from the first time that somebody sets it until the round is left
    enum class InternetState
    {
        notConnected,
        connecting,
        OK
    };
    void SetInternetState(InternetState state);

    // --- how rounds end for the player
    static void LeaveRound();                                                    // into the garage
    static void HideLevel();                                                     // behind what comes then
    static void RestartRound();                                                  // for fuel
    static void ShowRestart(Object& button, const GameMissionController& round); // with its price, if it can be

    // --- a tip for those who lose: in the first round that counts, then in every fifth
    static bool IsTimeToShowHelpMessage();
    static int HelpMessageShowsSount(); // rounds until then
    static constexpr const char* kHelpMessageShowsSount = "HelpMessageShowsSount";

private:
    std::vector<Ref<Object>> listOfPanels;
    Ref<Shape> networkStateStatus;
    static inline Ref<UI_InGameUIs> _instance;
};
