#include "multiplayer/RoomManager.h"

#include "framework/timing/YieldInstructions.h"
#include "multiplayer/LobbyManager.h"
#include "round/OnlineRound.h"

namespace Dromvex::Client
{
RoomPlayers::Player* RoomPlayers::GetInfo(int userId)
{
    const auto found = std::ranges::find(Players, userId, &Player::PlayerId);
    return found == Players.end() ? nullptr : &*found;
}

bool RoomPlayers::IsPlayerInNetworkProblem(int userId)
{
    const Player* const player = GetInfo(userId);
    return player && player->NetworkProblem;
}

void RoomPlayers::OnPlayerNetworkProblem(int userId, bool problem, std::int64_t delta)
{
    if (Player* player = GetInfo(userId))
        player->NetworkProblem = problem, player->NetworkProblemDelta = delta;
}

void RoomPlayers::OnUpdate(const Network::RoomPlayerInfoParam& info)
{
    Player* const player = GetInfo(info.PlayerId.Value());
    if (!player)
        return;
    player->Ping = info.Ping.Value();
    player->LastCarInfoRecieved = info.LastCarInfoRecieved.Value();
    player->ReadyForBattle = info.ReadyForBattle.Value();
}

RoomManager::RoomManager()
{
    _onNetworkEvent.Subscribe({this, &RoomManager::OnNetworkEvent});
}

void RoomManager::ResetConfig()
{
    _handOff.Complete();
    if (std::exchange(_config, std::nullopt))
        OnlineRound::End();
}

void RoomManager::OnNetworkEvent(Vek::Client::NetworkEventReceived& received)
{
    const std::uint8_t code = received.NetworkEvent->OperationCode();
    if (code == Network::Event::RoomJoined && !LobbyManager::Instance().IsLeaving())
        _handOff = Vek::TimingManager::Instance().StartCoroutine(ProcessToBattle(received.NetworkEvent));
    if (code != Network::Event::PlayersInfo)
        return;
    std::vector<int> present;
    for (const auto& info :
         static_cast<const Network::PlayersInRoomInfoEvent&>(*received.NetworkEvent).PlayerInfo.Params())
    {
        Players.OnUpdate(info);
        present.push_back(info.PlayerId.Value());
    }
    const auto hasLeft = [&](const auto& player)
    { return std::ranges::find(present, player.PlayerId) == present.end(); };
    std::erase_if(Players.Players, hasLeft);
}

Vek::Enumerator RoomManager::ProcessToBattle(std::shared_ptr<Network::INetworkEvent> event)
{
    co_yield Vek::YieldNextTick();
    Players.Reset();
    Vek::Log::Info("RoomManager ProcessToBattle");
    const auto& joined = static_cast<const Network::RoomJoinedEvent&>(*event);
    _config = RoomConfigParser::ParseRoomConfig(joined.RoomConfig.Value());
    for (const RoomConfig::Player& player : _config->Players)
        Players.Players.push_back({player.UserId, player.Name});
    MatchMakerManager::Instance().ResetModel();
    RoomJoinedEvent(*_config).Launch();
}
}
