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
// Window for online rounds: choose a mode, wait for other players, vote for a map and a duration.
class UI_GlobalMultiplayerMode : public BoxholdWindow
{
public:
    static inline Ref<UI_GlobalMultiplayerMode> instance;
    static constexpr int Race = 1, Hunt = 2, Trashball = 4, Any = Race | Hunt | Trashball;
    void Open();
    void OpenMenu(int page);       // returns to that page of the play menu
    void SelectMode(int modeMask); // searches for other players; works from any window
    void VoteDuration(int indx);
    void StopConnect();
    void ForceUpdatLobby() { UpdateLobby(); }
    void UpdateCollector();                                    // updates the lobby without opening or closing it
    void StartVote();                                          // enables all tiles again
    void EndVotein(int map, int duration);                     // disables all other tiles
    void ReciveError(std::string_view error, bool isCritical); // error: X of a text key ID_mp_X, or plain text
    void ApplyComand(BoxholdCommands command) override;
    static Dromvex::Gameplay::RoomType RoomTypeOf(int modeMask);
    static DriverData GetMyCarSpecialization(); // car and equipment to send to the server

private:
    void OnCreated() override { KeepSingleInstance(instance); }
    void EnableMultiplayerMode();
    void DisableMultiplayerMode();
    void UpdateLobby();
    bool IsJoining() const; // the server has not answered yet
    void OnNetworkStatus(Vek::Client::NetworkEngineEvent& event);
    void ShowError(std::string_view error, bool wasConnected);
    void LeaveGroup(); // even if the server has only just added the player to it
    Routine ConnectRoutine(int modeMask);
    void JoinGroup(int modeMask); // call it only while connected

    Ref<Object> panelFirst, panelLobby, connectingPanel;
    Ref<Text> versionText;
    Ref<UI_GlobalMultiplayerLobyPanel> lobby;
    bool _isEnabled = false;
    RoutineHandle connectRout;
    std::shared_ptr<Dromvex::Client::JoinMatchMakerTask> joining;
    Vek::EventObserver<Dromvex::Client::MatchMakerEvent> _matchMakerEventObserver;
    Vek::EventObserver<Vek::Client::NetworkEngineEvent> _networkEngineEventObserver;
};
}
