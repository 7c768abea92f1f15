#pragma once
#include "framework/network/NetworkEngine.h"
#include "protocol/Messages.h"
#include "protocol/RoomConfig.h"

#include <optional>

namespace Dromvex::Client
{
// Connection status of the players in the room.
class RoomPlayers
{
public:
    struct Player
    {
        int PlayerId = 0; // user id on the game server
        std::string Name;
        int Ping = 0, LastCarInfoRecieved = 0; // ms: round trip time, and time since the last car state
        bool ReadyForBattle = false;
        bool NetworkProblem = false;
        std::int64_t NetworkProblemDelta = 0; // ms
    };
    std::vector<Player> Players;
    void Reset() { Players.clear(); }
    Player* GetInfo(int userId); // null if unknown
    bool IsPlayerInNetworkProblem(int userId);
    void OnPlayerNetworkProblem(int userId, bool problem, std::int64_t delta);
    void OnUpdate(const Network::RoomPlayerInfoParam& info);
};

// Launched when the group has become a round. The subscriber loads the level.
class RoomJoinedEvent : public Vek::Event
{
public:
    const RoomConfig& Config;
    explicit RoomJoinedEvent(const RoomConfig& config) : Config(config) {}
};

class RoomManager : public Vek::BaseManager<RoomManager>
{
public:
    RoomManager();
    ~RoomManager() override { _handOff.Complete(); }
    RoomPlayers Players;
    const std::optional<RoomConfig>& Config() const { return _config; }
    void ResetConfig();
    bool IsInMultiplayerRace() const { return _config && !_config->Players.empty(); }

private:
    void OnNetworkEvent(Vek::Client::NetworkEventReceived& received);
    Vek::Enumerator ProcessToBattle(std::shared_ptr<Network::INetworkEvent> event);
    std::optional<RoomConfig> _config;
    Vek::TimingCoroutine _handOff;
    Vek::EventObserver<Vek::Client::NetworkEventReceived> _onNetworkEvent;
};
}
