#pragma once
// Simulates many players, fifty for each socket and address, who drive in circles and count the updates they receive:
//   Crowd crowd(serverPort, 1000, connectionKey);
//   crowd.Play(30);      seconds, after Gather()
#include "framework/network/NetworkOperationFactory.h"
#include "framework/network/Sockets.h"
#include "protocol/Messages.h"
#include "protocol/Version.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <cstring>
#include <enet/enet.h>
#include <stdexcept>
#include <sys/socket.h>
#include <unistd.h>
#include <vector>

class Crowd
{
public:
    Crowd(int port, int count, const std::string& key)
        : key(Dromvex::Network::KeyOfVersion(key)), players(std::size_t(count))
    {
        enet_initialize();
        enet_address_set_host_ip(&server, "127.0.0.1");
        server.port = enet_uint16(port);
        for (std::size_t i = 0; i < players.size(); i += PlayersOfOne)
            Open("127.0.0." + std::to_string(2 + i / PlayersOfOne));
    }
    ~Crowd()
    {
        for (const Player& player : players)
            if (player.peer)
                enet_peer_disconnect_now(player.peer, 0);
        for (ENetHost* host : hosts)
            enet_host_destroy(host);
    }
    Crowd(const Crowd&) = delete;

    bool Gather(double patience) // until all are in a round
    {
        const double end = Now() + patience;
        for (std::size_t next = 0; Now() < end; Serve())
        {
            for (int few = 0; few < 20 && next < players.size(); ++few, ++next) // not all at once
            {
                players[next].peer =
                    enet_host_connect(hosts[next / PlayersOfOne], &server, 16, ticket[next / PlayersOfOne]);
                players[next].peer->data = &players[next];
            }
            if (std::all_of(players.begin(), players.end(), [](const Player& player) { return player.plays; }))
                return true;
        }
        return false;
    }
    void Play(double seconds)
    {
        for (Player& player : players)
            player.heard = 0;
        gaps.clear();
        for (const double end = Now() + seconds; Now() < end;)
            Serve();
        std::sort(gaps.begin(), gaps.end());
    }
    // Quantile of the time between two world updates, in seconds: 1 % of them take longer than Gap(0.99).
    double Gap(double share) const { return gaps.at(std::size_t(double(gaps.size() - 1) * share)); }
    std::size_t Updates() const { return gaps.size(); }
    int Lost() const { return lost; } // number of connections

private:
    static constexpr std::size_t PlayersOfOne = 50;
    void Open(const std::string& address)
    {
        ENetAddress own{};
        enet_address_set_host_ip(&own, address.c_str());
        ENetHost* const host = hosts.emplace_back(enet_host_create(&own, PlayersOfOne, 16, 0, 0));
        host->checksum = enet_crc32;
        const int large = 1 << 23; // needed because many players share this socket
        setsockopt(host->socket, SOL_SOCKET, SO_RCVBUFFORCE, &large, sizeof large);

        // The server answers connection requests without a ticket by sending one.
        ENetPeer* const first = enet_host_connect(host, &server, 16, 0);
        enet_host_flush(host);
        enet_uint32 wait = ENET_SOCKET_WAIT_RECEIVE;
        std::array<std::uint8_t, 6> reply{};
        ENetBuffer buffer{reply.data(), reply.size()};
        if (enet_socket_wait(host->socket, &wait, 2000) < 0 ||
            enet_socket_receive(host->socket, nullptr, &buffer, 1) != 6)
            throw std::runtime_error("no server");
        enet_peer_reset(first);
        std::memcpy(&ticket.emplace_back(), &reply[2], 4);
        ticket.back() = ENET_NET_TO_HOST_32(ticket.back());
    }
    struct Player
    {
        ENetPeer* peer = nullptr;
        int id = 0;
        bool isKnown = false, plays = false;
        double nextState = 0, heard = 0;
    };
    static double Now()
    {
        return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
    }
    void Send(Player& player, Dromvex::Network::INetworkRequest& request)
    {
        request.SetTemporaryIdentifier(1);
        writer.Reset();
        Dromvex::Network::NetworkOperationFactory().Serialize(writer, request);
        const bool isState = !request.IsReliable; // states use the channel of their operation
        Send(player, writer.Data(), isState ? enet_uint8(1 + request.OperationCode() % 15) : enet_uint8(0));
    }
    static void Send(Player& player, std::span<const std::uint8_t> data, enet_uint8 channel)
    {
        enet_peer_send(player.peer, channel,
                       enet_packet_create(data.data(), data.size(), channel ? 0 : ENET_PACKET_FLAG_RELIABLE));
    }
    void Drive(Player& player, double now)
    {
        if (!player.id || now < player.nextState)
            return;
        player.nextState = std::max(player.nextState + 1 / 30., now);
        Dromvex::Network::CarInfoRequest request;
        auto& car = request.CarInfo;
        car.Id.SetValue(player.id);
        car.Position.SetValue({float(std::cos(now) * 20), 0, float(std::sin(now) * 20)});
        car.Rotation.SetValue({0, 90, 0}), car.LinearVelocity.SetValue({4, 0, 0});
        car.AngularVelocity.SetValue({0, 1, 0});
        car.Timestamp.SetValue(std::int64_t(now * 1000));
        car.SetAcceleration(1), car.TargetSteeringAngle.SetValue(90);
        Send(player, request);
    }
    void Serve()
    {
        const double now = Now();
        for (Player& player : players)
            if (player.plays)
                Drive(player, now);
        usleep(500);
        ENetEvent event;
        for (ENetHost* host : hosts)
            while (enet_host_service(host, &event, 0) > 0)
            {
                Player& player = *static_cast<Player*>(event.peer->data);
                if (event.type == ENET_EVENT_TYPE_CONNECT)
                    Send(player, {reinterpret_cast<const std::uint8_t*>(key.data()), key.size()}, 0);
                if (event.type == ENET_EVENT_TYPE_DISCONNECT)
                    ++lost;
                if (event.type != ENET_EVENT_TYPE_RECEIVE)
                    continue;
                Hear(player, {event.packet->data, event.packet->dataLength});
                enet_packet_destroy(event.packet);
            }
    }
    void Hear(Player& player, std::span<const std::uint8_t> data)
    {
        using namespace Dromvex::Network;
        if (!std::exchange(player.isKnown, true))
        {
            AuthRequest request;
            request.PlatformUid.SetValue("player-of-the-crowd-" + std::to_string(&player - players.data()));
            request.PlatformType.SetValue(PlatformType::Android), request.BillingType.SetValue(BillingType::NoBilling);
            return Send(player, request);
        }
        constexpr std::size_t codeAt = 3;
        if (data[codeAt - 1] == std::uint8_t(NetworkOperationType::Event) && data[codeAt] == Event::WorldUpdate)
        {
            const double now = Now();
            if (const double before = std::exchange(player.heard, now); before > 0)
                gaps.push_back(now - before);
            return;
        }
        for (BinaryCacheReader reader(data); !reader.IsEndOfData();)
            if (const auto operation = NetworkOperationFactory().Deserialize(reader);
                operation && operation->Type() == NetworkOperationType::Event)
                Follow(player, *operation);
    }
    void Follow(Player& player, const Dromvex::Network::INetworkOperation& event)
    {
        using namespace Dromvex::Network;
        if (event.OperationCode() == Event::Auth)
        {
            player.id = static_cast<const AuthEvent&>(event).UserId.Value();
            JoinMatchMakerRequest join;
            join.PlayerLevel.SetValue(1), join.PlayerName.SetValue("Crowd");
            join.VehicleConfig.SetValue(ByteArray(Dromvex::VehicleConfig::DataSize, 1));
            join.BattleType.SetValue(Dromvex::Gameplay::RoomType::RegularRacing);
            Send(player, join);
        }
        if (event.OperationCode() == Event::RoomJoined)
        {
            ReadyForRoundRequest ready;
            Send(player, ready);
        }
        player.plays = player.plays || event.OperationCode() == Event::StartRound;
    }

    const std::string key;
    std::vector<ENetHost*> hosts;
    std::vector<enet_uint32> ticket; // one for each host
    ENetAddress server{};
    std::vector<Player> players; // the hosts' peers point to them
    std::vector<double> gaps;
    Dromvex::Network::BinaryCacheWriter writer{Dromvex::Network::NetworkConfig::MessageMaxSize};
    int lost = 0;
};
