#include "multiplayer/LobbyManager.h"

#include "multiplayer/AuthManager.h"
#include "multiplayer/RoomManager.h"

namespace Dromvex::Client
{
using Vek::Client::INetworkRequest;

MatchMakerManager::MatchMakerManager()
{
    _onNetworkEvent.Subscribe({this, &MatchMakerManager::OnNetworkEvent});
}

void MatchMakerManager::OnNetworkEvent(Vek::Client::NetworkEventReceived& received)
{
    if (received.NetworkEvent->OperationCode() != Network::Event::RefreshMatchMaker ||
        LobbyManager::Instance().IsLeaving())
        return;
    const auto& event = static_cast<const Network::RefreshMatchMakerEvent&>(*received.NetworkEvent);
    _model = MatchMakerParser::ParseMatchMakerGroupInfo(event.GroupInfo.Value());
    constexpr double untilTheRoom = 3; // seconds
    if (_model && _model->Status == std::uint8_t(MatchMakerGroupStatus::Starting) && _model->ActiveTimer == 1)
        _timeOfBattleStart = Vek::TimeInfo::RealSeconds() + untilTheRoom;
    MatchMakerEvent().Launch();
}

bool MatchMakerManager::AboutToBegin() const
{
    return Vek::TimeInfo::RealSeconds() < _timeOfBattleStart;
}

void MatchMakerManager::ResetModel()
{
    _model.reset();
    _timeOfBattleStart = 0; // players who leave in the last second get back to the lobby at once
    MatchMakerEvent().Launch();
}

LobbyManager::LobbyManager()
{
    _onStatus.Subscribe({this, &LobbyManager::OnNetworkStatus});
}

// Ends IsLeaving() when the connection is lost: the response to ReturnToLobby will never arrive, and messages from the
// next server aren't outdated.
void LobbyManager::OnNetworkStatus(Vek::Client::NetworkEngineEvent& event)
{
    if (event.Status == Vek::Client::NetworkEngine::Status::Disconnected && IsLeaving())
        std::exchange(_leave, nullptr)->Destroy();
}

void LobbyManager::ResetContextModels()
{
    MatchMakerManager::Instance().ResetModel();
    RoomManager::Instance().ResetConfig();
}

void LobbyManager::ReturnToLobby()
{
    Vek::Log::Info("ReturnToLobby Leave");
    ResetContextModels();
    _leave = std::make_shared<ReturnToLobbyTask>();
    _leave->AddOnComplete({this, [this](ReturnToLobbyTask&) { ResetContextModels(); }});
    _leave->Launch();
}

std::shared_ptr<INetworkRequest> JoinMatchMakerTask::Request() const
{
    const auto request = std::make_shared<Network::JoinMatchMakerRequest>();
    request->PlayerLevel.SetValue(std::int16_t(_playerLevel));
    request->PlayerName.SetValue(AuthManager::Instance().PlayerName());
    request->VehicleConfig.SetValue(_vehicleConfig);
    request->BattleType.SetValue(_roomType);
    return request;
}

std::shared_ptr<INetworkRequest> VoteMapTask::Request() const
{
    const auto request = std::make_shared<Network::VoteMapRequest>();
    request->CurrentType.SetValue(std::uint8_t(_type));
    request->Value.SetValue(std::int16_t(_value));
    return request;
}

std::shared_ptr<INetworkRequest> ChangeTeamTask::Request() const
{
    const auto request = std::make_shared<Network::ChangeTeamRequest>();
    request->DesiredTeam.SetValue(std::int16_t(_desiredTeam));
    return request;
}

void ReturnToLobbyTask::OnComplete()
{
    Vek::Log::Info("LeaveMatchMakerTask Completed");
    LobbyTask::OnComplete();
}

std::shared_ptr<INetworkRequest> ReturnToLobbyTask::Request() const
{
    return std::make_shared<Network::ReturnToLobbyRequest>();
}
}
