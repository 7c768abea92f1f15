#pragma once
#include "framework/core/RateLimit.h"
#include "framework/network/ReliableUdp.h"
#include "protocol/Messages.h"
#include "server/Limits.h"

namespace Dromvex::Server
{
class Group;
class Room;
using Vek::RateLimit;

// A connected client. It can join rounds after logging in.
struct Player
{
    Vek::Client::ReliableUdp::Peer peer = 0;
    std::int64_t since = 0; // ms, when the client connected
    int userId = 0;         // 1 to 32767, valid for this session; 0 before the login
    std::string login;      // hash of the login id; can't be used to log in
    std::string name;
    Dromvex::VehicleConfig vehicle;
    Gameplay::RoomType wish = Gameplay::RoomType::Random; // preferred mode
    std::int64_t waitsSince = 0;                          // ms, when the player began to look for a round
    Group* group = nullptr;
    Room* room = nullptr;
    bool isLeaving = false; // is being disconnected: ignore all further messages
    int faults = 0;
    RateLimit messages{1000, 3000}; // a game sends up to 150 per second
};

class MessageSender
{
public:
    explicit MessageSender(Vek::Client::ReliableUdp& socket)
        : _socket(socket), _writer(Network::NetworkConfig::MessageMaxSize)
    {
    }
    void Send(const Player& to, const Network::INetworkOperation& operation);
    std::size_t SizeOf(const Network::BaseParam& param); // bytes
    void Disconnect(Player& player);                     // after delivering what was already sent
    int RoundTrip(const Player& player) const { return _socket.RoundTrip(player.peer); }
    int Silence(const Player& player) const { return _socket.Silence(player.peer); }

private:
    Vek::Client::ReliableUdp& _socket;
    Network::BinaryCacheWriter _writer;
};
}
