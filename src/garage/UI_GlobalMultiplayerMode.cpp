#include "garage/UI_GlobalMultiplayerMode.h"

#include "app/AudioSystemManager.h"
#include "engine/core/Templates.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Texts.h"
#include "flow/Preloader.h"
#include "garage/SelectGameWindow.h"
#include "garage/TopPanelWindow.h"
#include "garage/UI_GlobalMultiplayerLobyPanel.h"
#include "modes/GameMissionController.h"
#include "multiplayer/ConnectionManager.h"
#include "multiplayer/LobbyManager.h"
#include "multiplayer/MultiplayerApplication.h"
#include "multiplayer/MultiplayerController.h"
#include "multiplayer/RoomManager.h"
#include "profile/Campaign.h"
#include "profile/DriverData.h"
#include "profile/PlayerScript.h"
#include "ui/ModalWindows.h"
#include "ui/UI_GameSelectMenu.h"

using namespace BoxholdUI;
using namespace Dromvex::Client;
using Dromvex::Gameplay::RoomType;
using Stage = ConnectionManager::Stage;

void UI_GlobalMultiplayerMode::OnCreated()
{
    if (!KeepFirst(instance, this))
        return;
    Owner().Survive();
    AddWindow(*this);
}

void UI_GlobalMultiplayerMode::Open()
{
    AudioSystemManager::ClickSound("ui_tab");
    ClearStack();
    Push(BoxholdCommands::multiplayer);
}

void UI_GlobalMultiplayerMode::OpenFor(int modeMask)
{
    Push(BoxholdCommands::multiplayer);
    StartRoutine(SelectOnceOpen(modeMask));
}

Routine UI_GlobalMultiplayerMode::SelectOnceOpen(int modeMask)
{
    while (!_isEnabled && TopCommand() == BoxholdCommands::multiplayer)
        co_yield NextFrame();
    if (_isEnabled) // else he went back at once
        SelectMode(modeMask);
}

void UI_GlobalMultiplayerMode::OpenMenu(int page)
{
    UI_GameSelectMenu& menu = *SelectGameWindow::instance->gameSelectMenu;
    menu.InitThisPanel(); // it may never have been open
    menu.SelectMode(page);
    ClearStack();
    Push(BoxholdCommands::selectGame);
}

void UI_GlobalMultiplayerMode::ApplyComand(BoxholdCommands command)
{
    if (command == BoxholdCommands::multiplayer)
    {
        SetVisible(true);
        return EnableMultiplayerMode();
    }
    if (MultiplayerController::isGlobalMultiplayerMode() && Preloader::isVisibleNow())
        return; // the round is on its way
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
    _onMatchMaker.Subscribe({this, [this](MatchMakerEvent&) { UpdateLobby(); }});
    _onStatus.Subscribe({this, &UI_GlobalMultiplayerMode::OnNetworkStatus});
    ConnectionManager& connecting = ConnectionManager::Instance();
    if (!connecting.IsConnectedProperly())
        Connect();
    else if (RoomManager::Instance().IsInMultiplayerRace())
        LobbyManager::Instance().ReturnToLobby();
    _shownStage = -1;
    _untilNextTip = 0;
    UpdateLobby();
}

void UI_GlobalMultiplayerMode::OnNetworkStatus(Vek::Client::NetworkEngineEvent& event)
{
    if (MultiplayerController::isGlobalMultiplayerMode()) // a round leads back here by itself
        return;
    const bool isLost = event.Status == Vek::Client::NetworkEngine::Status::Disconnected &&
                        ConnectionManager::Instance().ConnectingStage() == Stage::None;
    if (isLost && (IsJoining() || MatchMakerManager::Instance().ActiveMatchMaker()))
    {
        StopConnect();
        ReciveError("timeout", /*isCritical*/ false); // the panels follow below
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
    _onMatchMaker.Unsubscribe();
    _onStatus.Unsubscribe();
    StopConnect();
    RoomManager::Instance().ResetConfig();
    if (!ConnectionManager::Instance().IsConnectedProperly())
        ConnectionManager::Instance().StopActiveConnectingProcess();
}

// ------------------------------------------------------------------------------------------------------- into a group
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
    StopConnect();
    connectRout = StartRoutine(ConnectRoutine(modeMask));
}

Routine UI_GlobalMultiplayerMode::ConnectRoutine(int modeMask)
{
    constexpr float untilAnswer = 5, patience = 15; // seconds
    ConnectionManager& connecting = ConnectionManager::Instance();
    if (!connecting.IsConnectedProperly() && connecting.ConnectingStage() == Stage::None) // it has given up
        Connect();
    for (float waited = 0; !connecting.IsConnectedProperly(); waited += Clock::UnscaledFrameTime())
    {
        const bool isAnswered = connecting.ConnectingStage() > Stage::ReceivingConfig;
        if (waited > (isAnswered ? patience : untilAnswer))
        {
            connecting.StopActiveConnectingProcess();
            ShowError(isAnswered ? "no_server" : "silent", /*wasConnected*/ false);
            co_return;
        }
        connectingPanel->SetActive(true);
        co_yield NextFrame();
    }
    PlayerScript& player = PlayerScript::playerScript();
    const DriverData::Bytes brings = player.GetDriverData(/*truck*/ false).ToByteArray();
    const auto join = std::make_shared<JoinMatchMakerTask>(RoomTypeOf(modeMask), player.level(),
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
    MultiplayerController::Instance().Reset(); // nothing is left of a round that never began
}

bool UI_GlobalMultiplayerMode::IsJoining() const
{
    return joining && joining->CurrentState() == Vek::Task::State::Active;
}

void UI_GlobalMultiplayerMode::StopConnect()
{
    connectRout.Stop();
    if (IsJoining()) // or he would read much later, in the middle of a round, that nobody has answered
        joining->Destroy();
    joining.reset();
    if (ConnectionManager::Instance().IsConnectedProperly())
        LobbyManager::Instance().ReturnToLobby(); // he may be in a group and not know it yet
    connectingPanel->SetActive(false);
}

// ------------------------------------------------------------------------------------------------------ what is seen
void UI_GlobalMultiplayerMode::UpdateLobby()
{
    const MatchMakerManager& matchMaker = MatchMakerManager::Instance();
    const bool isInGroup = RoomManager::Instance().IsInMultiplayerRace() || matchMaker.AboutToBegin() ||
                           (matchMaker.ActiveMatchMaker() && ConnectionManager::Instance().IsConnectedProperly());
    if (isInGroup != panelLobby->IsSwitchedOn()) // back leads out of the group first
        TopPanelWindow::SetCustomBack(isInGroup ? [] { LobbyManager::Instance().ReturnToLobby(); }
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

// Over the choice of modes: the next try is one tap away.
void UI_GlobalMultiplayerMode::ShowError(std::string_view error, bool wasConnected)
{
    const std::string key = Join("ID_mp_", error);
    LogInfo("ReciveError ", error);
    connectingPanel->SetActive(false);
    AudioSystemManager::ClickSound("ui_back");
    ModalWindows::Message(wasConnected ? Texts::Get("ID_sh2_connection_lost") : Texts::Get("ID_ui_online", "ui"),
                          Texts::Has(key, "mp") ? std::string_view(Texts::Get(key, "mp")) : error);
}

void UI_GlobalMultiplayerMode::OnFrame()
{
    if (!_isEnabled)
        return;
    ShowConnection();
    _untilNextTip -= Clock::FrameTime();
    if (_untilNextTip <= 0)
        ShowTip();
}

void UI_GlobalMultiplayerMode::ShowConnection()
{
    static constexpr std::array keys = {"ID_mp_connected",  "ID_mp_disconnecting", "ID_mp_settings",
                                        "ID_mp_settings",   "ID_mp_update",        "ID_mp_update",
                                        "ID_mp_searching",  "ID_mp_searching",     "ID_mp_connecting",
                                        "ID_mp_connecting", "ID_mp_authorization", "ID_mp_authorization"};
    const int stage = int(ConnectionManager::Instance().ConnectingStage());
    if (std::exchange(_shownStage, stage) == stage)
        return;
    const bool waits = stage != int(Stage::None), stands = ConnectionManager::Instance().IsConnectedProperly();
    const std::string_view text = stands  ? Texts::Get("ID_Connected")
                                  : waits ? Texts::Get(keys[std::size_t(stage)], "mp")
                                          : Texts::Get("ID_mp_timeout", "mp");
    connection->SetText(text);
    connectingText->SetText(text);
    connectionWaits->SetActive(waits);
    connectionStands->SetActive(stands);
}

void UI_GlobalMultiplayerMode::ShowTip()
{
    constexpr int tips = 8;
    _untilNextTip = 5;
    _tip = _tip % tips + 1;
    tip->SetKey(Join("ID_faq_0", _tip));
}

DESCRIBE(UI_GlobalMultiplayerMode, BoxholdWindow, panelFirst, panelLobby, connectingPanel, connection, connectingText,
         connectionWaits, connectionStands, lobby, tip, versionText, Open, OpenMenu, SelectMode, StopConnect);
