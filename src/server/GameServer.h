#pragma once
#include "server/MatchMaker.h"
#include "server/Room.h"

#include <memory>

namespace Dromvex::Server
{
// Manages logins, matchmaking and rooms.
class GameServer
{
public:
    explicit GameServer(Settings settings); // throws if the port is in use
    ~GameServer();
    int Port() const { return _socket->Port(); }
    void Update();                                               // call it every few milliseconds
    void Handle(const Vek::Client::ReliableUdp::Notice& notice); // called by Update(); public for fuzzing
    void Finish();       // accepts no new players, and disconnects those who aren't in a round
    bool IsDone() const; // after Finish(): all rounds are over, or 15 minutes have passed
    int Players() const { return int(_logins.size()); } // logged in; excludes clients that only measure their ping
    int Rooms() const { return int(_rooms.size()); }

private:
    using Peer = Vek::Client::ReliableUdp::Peer;
    void Connect(Peer peer);
    void Forget(Peer peer);
    void Receive(Player& player, std::span<const std::uint8_t> data);
    void CountFault(Player& player);
    void Take(Player& player, const Network::INetworkRequest& request);
    std::uint8_t CheckRequest(const Player& player, const Network::INetworkRequest& request) const; // an ErrorCode
    void Do(Player& player, const Network::INetworkRequest& request);
    void LogIn(Player& player, const Network::AuthRequest& request);
    void SyncTime(const Player& player, const Network::TimeSyncRequest& request);
    void LeaveAll(Player& player);
    void DropUnauthenticated();
    int AssignId();

    const Settings _settings;
    std::unique_ptr<Vek::Client::ReliableUdp> _socket;
    MessageSender _messageSender;
    std::map<Peer, std::unique_ptr<Player>> _players;
    std::multimap<std::string, Player*> _logins;
    std::vector<bool> _isIdUsed;
    int _lastId = 0;
    std::list<Room> _rooms;
    MatchMaker _matchMaker;
    std::int64_t _now = 0, _nextLook = 0, _lastEnd = 0; // ms
    bool _isFinishing = false;
};
}
