#pragma once
#include "framework/network/ReliableUdp.h"
#include "protocol/Allowance.h"
#include "protocol/Messages.h"
#include "server/Limits.h"

namespace Dromvex::Server
{
class Group;
class Room;

// Whoever is connected. He may take part once he has told who he is.
struct Player
{
    Vek::Client::ReliableUdp::Peer peer = 0;
    std::int64_t since = 0; // ms
    int userId = 0;         // 1 to 32767, lent for the session; 0 before the login
    std::string login;      // a digest: who can read it cannot log in with it
    std::string name;
    Dromvex::VehicleConfig vehicle;
    Gameplay::RoomType wish = Gameplay::RoomType::Random; // the rounds that he looks for
    std::int64_t waitsSince = 0;                          // ms
    Group* group = nullptr;
    Room* room = nullptr;
    bool isLeaving = false; // nothing of him counts any more
    int faults = 0;
    Allowance messages{1000, 3000}; // a game sends up to 150 a second
};

// Sends messages to players.
class Post
{
public:
    explicit Post(Vek::Client::ReliableUdp& socket) : _socket(socket), _writer(Network::NetworkConfig::MessageMaxSize)
    {
    }
    void Send(const Player& to, const Network::INetworkOperation& operation);
    std::size_t SizeOf(const Network::BaseParam& param); // bytes
    void Disconnect(Player& player);                     // after what was sent to him
    int RoundTrip(const Player& player) const { return _socket.RoundTrip(player.peer); }
    int Silence(const Player& player) const { return _socket.Silence(player.peer); }

private:
    Vek::Client::ReliableUdp& _socket;
    Network::BinaryCacheWriter _writer;
};
}
