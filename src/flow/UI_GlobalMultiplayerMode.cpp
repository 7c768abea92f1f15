#include "flow/UI_GlobalMultiplayerMode.h"

#include "app/AudioSystemManager.h"
#include "app/Screens.h"
#include "app/TextTools.h"
#include "engine/core/Templates.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Text.h"
#include "engine/interface/TextLines.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Texts.h"
#include "flow/SelectGameWindow.h"
#include "flow/UI_GameSelectMenu.h"
#include "flow/UI_GlobalMultiplayerLobyPanel.h"
#include "garage/UI_BackAndSettingsBtn.h"
#include "modes/GameMissionController.h"
#include "multiplayer/ConnectionManager.h"
#include "multiplayer/LobbyManager.h"
#include "multiplayer/MasterAddress.h"
#include "multiplayer/MultiplayerApplication.h"
#include "multiplayer/MultiplayerController.h"
#include "multiplayer/NetworkSettings.h"
#include "multiplayer/RoomManager.h"
#include "profile/Campaign.h"
#include "profile/DriverData.h"
#include "profile/PlayerScript.h"
#include "ui/ModalWindows.h"

using namespace BoxholdUI;
using namespace Dromvex::Client;
using Dromvex::Gameplay::RoomType;
using Stage = ConnectionManager::Stage;

void UI_GlobalMultiplayerMode::Open()
{
    AudioSystemManager::ClickSound("ui_tab");
    ClearStack();
    Push(BoxholdCommands::multiplayer);
}

void UI_GlobalMultiplayerMode::OpenMenu(int page)
{
    UI_GameSelectMenu& menu = *SelectGameWindow::instance->gameSelectMenu;
    menu.InitThisPanel(); // the menu might not have been opened before
    menu.SelectMode(page);
    ClearStack();
    Push(BoxholdCommands::selectGame);
}

// Players who skipped the lessons haven't entered a name yet, and would all appear under the same default name.
static void AskName()
{
    if (!PlayerScript::playerScript().data.isNameEntered)
        ModalWindows::Rename(Texts::Get("ID_tutor_name", "tutor"));
}

void UI_GlobalMultiplayerMode::ApplyComand(BoxholdCommands command)
{
    if (command == BoxholdCommands::multiplayer)
    {
        AskName();
        SetVisible(true);
        return EnableMultiplayerMode();
    }
    if (OnlineRound::Now() && Screens::isPreloaderShowed())
        return; // the round is loading
    DisableMultiplayerMode();
    SetVisible(IsVisibleOnMode(command));
}

static void Connect()
{
    ConnectionManager::Instance().StartConnection([] { LogInfo("Connected to game server"); });
}

void UI_GlobalMultiplayerMode::EnableMultiplayerMode()
{
    LogInfo("EnableMultiplayerMode");
    if (!MultiplayerApplication::IsInitialized())
        MultiplayerApplication::Initialize();
    _isEnabled = true;
    _matchMakerEventObserver.Subscribe({this, [this](MatchMakerEvent&) { UpdateLobby(); }});
    _networkEngineEventObserver.Subscribe({this, &UI_GlobalMultiplayerMode::OnNetworkStatus});
    ConnectionManager& connecting = ConnectionManager::Instance();
    if (!connecting.IsConnectedProperly())
        Connect();
    else if (RoomManager::Instance().IsInMultiplayerRace())
        LobbyManager::Instance().ReturnToLobby();
    UpdateLobby();
}

void UI_GlobalMultiplayerMode::OnNetworkStatus(Vek::Client::NetworkEngineEvent& event)
{
    if (OnlineRound::Now()) // the round handles it
        return;
    const bool isLost = event.Status == Vek::Client::NetworkEngine::Status::Disconnected &&
                        ConnectionManager::Instance().ConnectingStage() == Stage::None;
    if (isLost && (IsJoining() || MatchMakerManager::Instance().ActiveMatchMaker()))
    {
        StopConnect();
        ReciveError("timeout", /*isCritical*/ false); // UpdateLobby follows below
    }
    if (isLost)
        Connect();
    UpdateLobby();
}

void UI_GlobalMultiplayerMode::DisableMultiplayerMode()
{
    if (!std::exchange(_isEnabled, false))
        return;
    LogInfo("DisableMultiplayerMode");
    _matchMakerEventObserver.Unsubscribe();
    _networkEngineEventObserver.Unsubscribe();
    StopConnect();
    RoomManager::Instance().ResetConfig();
    if (!ConnectionManager::Instance().IsConnectedProperly())
        ConnectionManager::Instance().StopActiveConnectingProcess();
}

// ----------------------------------------------------------------------------------------------------- joining a group
RoomType UI_GlobalMultiplayerMode::RoomTypeOf(int modeMask)
{
    switch (modeMask)
    {
    case Race:
        return RoomType::RegularRacing;
    case Hunt:
        return RoomType::Hunting;
    case Trashball:
        return RoomType::Trashball;
    case Any:
        return RoomType::Random;
    default:
        return RoomType::Undefined;
    }
}

void UI_GlobalMultiplayerMode::SelectMode(int modeMask)
{
    AudioSystemManager::ClickSound();
    connectRout.Stop();
    connectRout = StartRoutine(ConnectRoutine(modeMask));
}

Routine UI_GlobalMultiplayerMode::ConnectRoutine(int modeMask)
{
    constexpr float untilAnswer = 5, patience = 15; // seconds to wait for the master server, and for its game servers
    Push(BoxholdCommands::multiplayer);
    while (!_isEnabled && TopCommand() == BoxholdCommands::multiplayer)
        co_yield NextFrame();
    if (!_isEnabled) // the player has already gone back
        co_return;
    LeaveGroup();
    ConnectionManager& connecting = ConnectionManager::Instance();
    // Reconnects if the last attempt has given up.
    if (!connecting.IsConnectedProperly() && connecting.ConnectingStage() == Stage::None)
        Connect();
    for (float waited = 0; !connecting.IsConnectedProperly(); waited += Clock::UnscaledFrameTime())
    {
        const std::string_view trouble = connecting.Trouble();
        if (waited > (trouble == ConnectionManager::NoWay ? patience : untilAnswer))
        {
            connecting.StopActiveConnectingProcess();
            ShowError(trouble, /*wasConnected*/ false);
            co_return;
        }
        connectingPanel->SetActive(true);
        co_yield NextFrame();
    }
    JoinGroup(modeMask);
}

void UI_GlobalMultiplayerMode::JoinGroup(int modeMask)
{
    const DriverData::Bytes brings = GetMyCarSpecialization().ToByteArray();
    const auto join = std::make_shared<JoinMatchMakerTask>(RoomTypeOf(modeMask), PlayerScript::playerLevel(),
                                                           Dromvex::Network::ByteArray(brings.begin(), brings.end()));
    join->AddOnComplete({this, [this](JoinMatchMakerTask&)
                         {
                             connectingPanel->SetActive(false);
                             LogInfo("JoinMatchMakerTask completed");
                             versionText->SetText(Join("NetworkID: ", MultiplayerController::Instance().myNetID()));
                         }});
    join->AddOnFail({this, [this](JoinMatchMakerTask& failed)
                     {
                         LogInfo("JoinMatchMakerTask failed\tFailed\t", failed.FailReason().Text());
                         const bool isSilent = failed.FailReason() == Vek::Task::FailReasonType::UnknownError;
                         ReciveError(isSilent ? "timeout" : "no_server", /*isCritical*/ true);
                     }});
    joining = join;
    join->Launch();
    MultiplayerController::Instance().Reset(); // clears the state of a round that never began
}

DriverData UI_GlobalMultiplayerMode::GetMyCarSpecialization()
{
    DriverData brings = DriverData::OfPlayer();
    brings.name.clear(); // sent separately
    return brings;
}

bool UI_GlobalMultiplayerMode::IsJoining() const
{
    return joining && joining->CurrentState() == Vek::Task::State::Active;
}

void UI_GlobalMultiplayerMode::StopConnect()
{
    connectRout.Stop();
    LeaveGroup();
}

void UI_GlobalMultiplayerMode::LeaveGroup()
{
    if (IsJoining()) // an abandoned request could still report its failure, even during a round
        joining->Destroy();
    joining.reset();
    if (ConnectionManager::Instance().IsConnectedProperly())
        LobbyManager::Instance().ReturnToLobby(); // the server might just have added the player to a group
    connectingPanel->SetActive(false);
}

// ------------------------------------------------------------------------------------------------------------- display
void UI_GlobalMultiplayerMode::UpdateLobby()
{
    const MatchMakerManager& matchMaker = MatchMakerManager::Instance();
    const bool isInGroup = RoomManager::Instance().IsInMultiplayerRace() || matchMaker.AboutToBegin() ||
                           (matchMaker.ActiveMatchMaker() && ConnectionManager::Instance().IsConnectedProperly());
    if (isInGroup != panelLobby->IsSwitchedOn()) // in a group, Back leaves the group first
        UI_BackAndSettingsBtn::SetCustomBack(isInGroup ? [] { LobbyManager::Instance().ReturnToLobby(); }
                                                       : std::function<void()>());
    panelLobby->SetActive(isInGroup);
    panelFirst->SetActive(!isInGroup);
    if (isInGroup)
        lobby->UpdateLobby();
}

void UI_GlobalMultiplayerMode::UpdateCollector()
{
    lobby->UpdateLobby();
}

void UI_GlobalMultiplayerMode::VoteDuration(int indx)
{
    AudioSystemManager::ClickSound();
    std::make_shared<VoteMapTask>(VoteMapTask::VoteType::Duration, indx)->Launch();
}

void UI_GlobalMultiplayerMode::StartVote()
{
    lobby->SetNotVoted();
}

void UI_GlobalMultiplayerMode::EndVotein(int map, int duration)
{
    lobby->SetVoted(map, duration);
}

void UI_GlobalMultiplayerMode::ReciveError(std::string_view error, bool isCritical)
{
    ShowError(error, /*wasConnected*/ true);
    if (isCritical)
        UpdateLobby();
}

static std::string WordsOf(std::string_view error)
{
    std::string key = Join("ID_mp_", error);
    const std::string place = HostAndPort(NetworkSettings::Instance().MasterServerHost);
    const bool isHere = place.starts_with("127.") || place.starts_with("localhost");
    if (error == ConnectionManager::Silent && !isHere)
        key += "_there";
    // Some texts show the server's address, so that the player can compare it with the one from a friend.
    return Texts::Has(key, "mp") ? WithNumber(Texts::Get(key, "mp"), WithoutTags(place), "{0}") : std::string(error);
}

// The mode selection stays open below the message, so that the player can try again at once.
void UI_GlobalMultiplayerMode::ShowError(std::string_view error, bool wasConnected)
{
    LogInfo("ReciveError ", error);
    connectingPanel->SetActive(false);
    AudioSystemManager::ClickSound("ui_back");
    ModalWindows::Message(wasConnected ? Texts::Get("ID_sh2_connection_lost") : Texts::Get("ID_ui_online", "ui"),
                          WordsOf(error));
}

DESCRIBE(UI_GlobalMultiplayerMode, BoxholdWindow, panelFirst, panelLobby, connectingPanel, lobby, versionText, Open,
         OpenMenu, SelectMode, StopConnect, VoteDuration);
