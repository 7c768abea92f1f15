#include "framework/network/ReliableUdp.h"
#include "../../online/LossyLinkProxy.h"

#include <algorithm>
#include <cstring>
#include <enet/enet.h>
#include <gtest/gtest.h>

using namespace Vek::Client;
using Kind = ReliableUdp::Notice::Kind;

static constexpr const char* Key = "0123456789abcdefghijklmnopqrstuv";

template <class Condition>
static bool WaitFor(double seconds, Condition condition)
{
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    while (!condition())
    {
        if (std::chrono::steady_clock::now() > end)
            return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return true;
}

static ReliableUdp::Peer Connected(ReliableUdp& socket)
{
    for (const auto& notice : socket.Poll())
        if (notice.kind == Kind::Connected)
            return notice.peer;
    return 0;
}

// VPN tunnels may drop larger datagrams every time, so a burst of messages would disconnect the player.
TEST(ReliableUdpTest, DatagramsAreSmallEnoughForTunnels)
{
    const auto server = ReliableUdp::Listen("127.0.0.1", 0, Key, 4);
    LossyLinkProxy proxy(server->Port(), LossyLink::Good());
    const auto client = ReliableUdp::Connect("127.0.0.1", proxy.Port(), Key);
    ReliableUdp::Peer peer = 0;
    ASSERT_TRUE(WaitFor(10, [&] { return (peer = Connected(*server)) != 0; }));
    const std::vector<std::uint8_t> message(250, 100), large(5000, 100);
    for (int i = 0; i < 40; ++i)
        server->Send(peer, message, Delivery::ReliableOrdered);
    server->Send(peer, large, Delivery::ReliableOrdered);
    server->Flush();
    std::size_t received = 0;
    EXPECT_TRUE(WaitFor(10,
                        [&]
                        {
                            for (const auto& notice : client->Poll())
                                received += notice.kind == Kind::Received;
                            return received == 41;
                        }));
    EXPECT_GT(proxy.Largest(), 1000u);
    EXPECT_LE(proxy.Largest(), 1200u);
}

// Otherwise, a message that is lost repeatedly would delay all later ones for many seconds.
TEST(ReliableUdpTest, ReliableMessagesArriveSoonDespiteHeavyPacketLoss)
{
    const auto server = ReliableUdp::Listen("127.0.0.1", 0, Key, 4);
    LossyLinkProxy proxy(server->Port(), {.delay = 0.02, .jitter = 0.005, .loss = 0.3});
    const auto client = ReliableUdp::Connect("127.0.0.1", proxy.Port(), Key);
    ReliableUdp::Peer peer = 0;
    ASSERT_TRUE(WaitFor(10, [&] { return (peer = Connected(*server)) != 0; }));
    int sent = 0, received = 0;
    const auto receive = [&]
    {
        for (const auto& notice : client->Poll())
            received += notice.kind == Kind::Received;
        return received == sent;
    };
    for (const auto began = std::chrono::steady_clock::now();
         std::chrono::steady_clock::now() - began < std::chrono::seconds(3); ++sent)
    {
        server->Send(peer, std::vector<std::uint8_t>(50, 100), Delivery::ReliableOrdered);
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        receive();
    }
    EXPECT_TRUE(WaitFor(2, receive)) << received << " of " << sent;
}

TEST(ReliableUdpTest, UnresponsivePlayersLoseTheirSlot)
{
    constexpr int slots = 4;
    const auto server = ReliableUdp::Listen("127.0.0.1", 0, Key, slots);
    ENetAddress address{};
    enet_address_set_host_ip(&address, "127.0.0.1");
    address.port = enet_uint16(server->Port());
    for (int i = 0; i < slots; ++i)
    {
        ENetHost* const attacker = enet_host_create(nullptr, 1, 16, 0, 0);
        enet_host_connect(attacker, &address, 16, 0);
        enet_host_flush(attacker);
        enet_host_destroy(attacker);
    }
    const auto client = ReliableUdp::Connect("127.0.0.1", server->Port(), Key);
    EXPECT_TRUE(WaitFor(4.5, [&] { return Connected(*client) != 0; }));
}

// A client that uses the transport protocol directly, so that it can violate it.
struct Attacker
{
    static inline enet_uint32 ticket;
    static inline bool isDeaf;
    ENetHost* const host = enet_host_create(nullptr, 1, 16, 0, 0);
    ENetPeer* peer = nullptr;

    ~Attacker() { enet_host_destroy(host); }
    bool Receives(ENetEventType type)
    {
        ENetEvent event{};
        while (enet_host_service(host, &event, 0) > 0 && event.type != type)
            ;
        return event.type == type;
    }
    ReliableUdp::Peer Enter(ReliableUdp& server) // 0 on failure
    {
        ENetAddress address{};
        enet_address_set_host_ip(&address, "127.0.0.1");
        address.port = enet_uint16(server.Port());
        ticket = 0, isDeaf = false;
        host->checksum = enet_crc32;
        host->intercept = [](ENetHost* host, ENetEvent*)
        {
            const bool isTicket = host->receivedDataLength == 2 + sizeof ticket && host->receivedData[1] == 0xFF;
            if (isTicket)
                std::memcpy(&ticket, host->receivedData + 2, sizeof ticket);
            return int(isTicket || isDeaf);
        };
        peer = enet_host_connect(host, &address, 16, 0);
        if (!WaitFor(2, [&] { return Receives(ENET_EVENT_TYPE_NONE) && ticket; }))
            return 0;
        enet_peer_reset(peer);
        peer = enet_host_connect(host, &address, 16, ENET_NET_TO_HOST_32(ticket));
        if (!WaitFor(2, [&] { return Receives(ENET_EVENT_TYPE_CONNECT); }))
            return 0;
        enet_peer_send(peer, 0, enet_packet_create(Key, std::strlen(Key), ENET_PACKET_FLAG_RELIABLE));
        ReliableUdp::Peer number = 0;
        WaitFor(2, [&] { return Receives(ENET_EVENT_TYPE_NONE) && (number = Connected(server)) != 0; });
        return number;
    }
};

// The attacker can forge datagrams from the player's address, but can't read those that are sent to the player.
TEST(ReliableUdpTest, ForgedDisconnectsAreIgnored)
{
    const auto server = ReliableUdp::Listen("127.0.0.1", 0, Key, 4);
    Attacker attacker;
    ASSERT_TRUE(attacker.Enter(*server));
    for (const bool hasChecksum : {false, true})
    {
        const unsigned connection = attacker.peer->outgoingPeerID | unsigned(attacker.peer->outgoingSessionID) << 12;
        std::vector<enet_uint8> forged{enet_uint8(connection >> 8), enet_uint8(connection)};
        const std::size_t at = forged.size();
        forged.resize(at + (hasChecksum ? sizeof(enet_uint32) : 0));
        const int disconnect = int(ENET_PROTOCOL_COMMAND_DISCONNECT) | int(ENET_PROTOCOL_COMMAND_FLAG_UNSEQUENCED);
        forged.insert(forged.end(), {enet_uint8(disconnect), 0xFF, 0, 0, 0, 0, 0, 0});
        const ENetBuffer buffer{forged.data(), forged.size()};
        if (const enet_uint32 sum = enet_crc32(&buffer, 1); hasChecksum)
            std::memcpy(&forged[at], &sum, sizeof sum);
        enet_socket_send(attacker.host->socket, &attacker.peer->address, &buffer, 1);
    }
    EXPECT_FALSE(WaitFor(0.5, [&] { return !server->Poll().empty(); }));
}

// Otherwise, the server would have to buffer all later messages of such a client, which would keep it busy.
TEST(ReliableUdpTest, ClientsThatSkipAMessageAreDisconnected)
{
    const auto server = ReliableUdp::Listen("127.0.0.1", 0, Key, 4);
    Attacker attacker;
    ASSERT_TRUE(attacker.Enter(*server));
    ++attacker.peer->channels[1].outgoingReliableSequenceNumber;
    for (int i = 0; i < 5000; ++i)
        enet_peer_send(attacker.peer, 1, enet_packet_create(nullptr, 0, ENET_PACKET_FLAG_RELIABLE));
    EXPECT_TRUE(WaitFor(3, [&] { return attacker.Receives(ENET_EVENT_TYPE_DISCONNECT); }));
}

// After an interruption, acknowledgements arrive late. Players whose cars still send states must not be disconnected.
TEST(ReliableUdpTest, ClientsThatKeepSendingStayConnected)
{
    const int timeout = std::exchange(ReliableUdp::DisconnectTimeout, 1500);
    const auto server = ReliableUdp::Listen("127.0.0.1", 0, Key, 4);
    ReliableUdp::DisconnectTimeout = timeout;
    Attacker attacker;
    ASSERT_TRUE(attacker.Enter(*server));
    Attacker::isDeaf = true;
    const auto isOut = [&]
    {
        enet_peer_send(attacker.peer, 1, enet_packet_create("state", 5, 0));
        enet_host_flush(attacker.host);
        return std::ranges::any_of(server->Poll(),
                                   [](const auto& notice) { return notice.kind == Kind::Disconnected; });
    };
    EXPECT_FALSE(WaitFor(3, isOut));
}

// Otherwise, the server would keep resending all messages to such a client.
TEST(ReliableUdpTest, ClientsThatAcknowledgeNothingAreDisconnected)
{
    const auto server = ReliableUdp::Listen("127.0.0.1", 0, Key, 4);
    Attacker attacker;
    const ReliableUdp::Peer peer = attacker.Enter(*server);
    ASSERT_NE(peer, 0u);
    for (int i = 0; i < 5000; ++i)
        server->Send(peer, std::vector<std::uint8_t>(200, 100), Delivery::ReliableOrdered);
    EXPECT_TRUE(WaitFor(3, [&] { return server->RoundTrip(peer) == 0; }));
}
