#pragma once
#include "framework/core/Event.h"
#include "garage/BoxholdWindow.h"
#include "protocol/StateParams.h"

class Text;
class DriverData;
class UI_GlobalMultiplayerLobyPanel;
namespace Dromvex::Client
{
class JoinMatchMakerTask;
class MatchMakerEvent;
}
namespace Vek::Client
{
class NetworkEngineEvent;
}

namespace BoxholdUI
{
// The way into online rounds: choose how to play, wait for others, vote for a map and a length.
class UI_GlobalMultiplayerMode : public BoxholdWindow
{
public:
    static inline Ref<UI_GlobalMultiplayerMode> instance;
    static constexpr int Race = 1, Hunt = 2, Trashball = 4, Any = Race | Hunt | Trashball;
    void Open();                   // from the play menu
    void OpenMenu(int page);       // back into it
    void SelectMode(int modeMask); // looks for others, from wherever he is
    void VoteDuration(int indx);
    void StopConnect();
    void ForceUpdatLobby() { UpdateLobby(); }
    void UpdateCollector();                                    // the group alone
    void StartVote();                                          // everything can be chosen again
    void EndVotein(int map, int duration);                     // tiles; no others can be pressed
    void ReciveError(std::string_view error, bool isCritical); // the end of ID_mp_..., or any other text
    void ApplyComand(BoxholdCommands command) override;
    static Dromvex::Gameplay::RoomType RoomTypeOf(int modeMask);
    static DriverData GetMyCarSpecialization(); // what he brings along

private:
    void OnCreated() override { StayAsOnly(instance); }
    void EnableMultiplayerMode();
    void DisableMultiplayerMode();
    void UpdateLobby();
    bool IsJoining() const; // the server has not answered yet
    void OnNetworkStatus(Vek::Client::NetworkEngineEvent& event);
    void ShowError(std::string_view error, bool wasConnected);
    void LeaveGroup(); // also one that he doesn't know of yet
    Routine ConnectRoutine(int modeMask);

    Ref<Object> panelFirst, panelLobby, connectingPanel;
    Ref<Text> versionText;
    Ref<UI_GlobalMultiplayerLobyPanel> lobby;
    bool _isEnabled = false;
    RoutineHandle connectRout;
    std::shared_ptr<Dromvex::Client::JoinMatchMakerTask> joining; // the last one that was asked for
    Vek::EventObserver<Dromvex::Client::MatchMakerEvent> _matchMakerEventObserver;
    Vek::EventObserver<Vek::Client::NetworkEngineEvent> _networkEngineEventObserver;
};
}
