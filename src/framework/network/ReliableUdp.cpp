#include "framework/network/ReliableUdp.h"

#include "engine/core/Log.h"
#include "framework/core/Log.h"
#include "framework/network/NetworkOperation.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <cstddef>
#include <cstring>
#include <enet/enet.h>
#include <map>
#include <mutex>
#include <openssl/sha.h>
#include <random>
#include <stdexcept>
#include <sys/socket.h>
#include <thread>
#include <utility>

namespace Vek::Client
{
using Kind = ReliableUdp::Notice::Kind;

// Sequenced messages have a channel for each operation code, and all others use the first channel. On a shared channel,
// ENet would hold back sequenced messages until lost reliable ones have arrived, and drop them if a newer message with
// another operation code arrives first.
static constexpr std::size_t Channels = 16;
static constexpr std::size_t CodeOffset = 3; // index of the first operation code in the data

static enet_uint8 ChannelFor(std::span<const std::uint8_t> data, Delivery delivery)
{
    if (delivery != Delivery::Sequenced || data.size() <= CodeOffset)
        return 0;
    return enet_uint8(1 + data[CodeOffset] % (Channels - 1));
}

static enet_uint32 FlagsOf(Delivery delivery)
{
    switch (delivery)
    {
    case Delivery::Unreliable:
        return ENET_PACKET_FLAG_UNSEQUENCED;
    case Delivery::Sequenced:
        return ENET_PACKET_FLAG_UNRELIABLE_FRAGMENT;
    default:
        return ENET_PACKET_FLAG_RELIABLE;
    }
}

struct ReliableUdp::Link // shared with the worker thread
{
    struct Connection
    {
        ENetPeer* peer;
        enet_uint32 lastData;  // ms on ENet's clock; before the key is accepted, the start of the connection
        bool admitted = false; // the key was correct
    };
    const bool isServer;
    const std::string key;
    const int timeout = DisconnectTimeout;
    std::mutex lock; // protects everything below
    ENetHost* host = nullptr;
    std::map<Peer, Connection> connections;
    std::vector<Notice> notices;
    bool closed = false, rejectsNewPeers = false;
    enet_uint32 ticket = 0, sentTicket = 0; // clients only: last ticket from the server, and last one sent back
    enet_uint32 lastCheck = 0;              // ms, last run of CheckPeers
    enet_uint32 lastPoll = 0;               // ms, last Poll() of a server
    enet_uint32 lastRejected = 0;           // last IP address with a wrong key; logged only once, because clients retry
    static inline thread_local Link* active = nullptr; // the Link whose Service() is running, for ENet's callback

    Link(bool isServer, const std::string& key) : isServer(isServer), key(key) {}
    ~Link()
    {
        if (host)
            enet_host_destroy(host);
    }
    bool Open(const ENetAddress* address, int peers); // returns false if no socket can be opened
    void Add(ENetPeer* peer);
    void Send(ENetPeer* peer, std::span<const std::uint8_t> data, Delivery delivery);
    void Forget(Peer number);
    void Service();
    void Receive(Peer number, std::span<const std::uint8_t> data);
    void CheckPeers();
    void LimitRetransmitDelay();
    void DropSilentPeers();
    bool HandleTicket();
    bool DisconnectIfQueueTooLong();
    void ConnectWithTicket();
    static void Run(std::shared_ptr<Link> link);
    static void RunClient(std::shared_ptr<Link> link, std::string hostName, int port);
};

static std::string AddressOf(const ENetPeer& peer)
{
    std::array<char, 16> host{};
    enet_address_get_host_ip(&peer.address, host.data(), host.size());
    return Join(host.data(), ":", peer.address.port);
}

static std::uint32_t NumberOf(const ENetPeer* peer) // 0 if disconnected
{
    return std::uint32_t(reinterpret_cast<std::uintptr_t>(peer->data));
}

bool ReliableUdp::Link::Open(const ENetAddress* address, int peers)
{
    static const bool ready = enet_initialize() == 0;
    host = ready ? enet_host_create(address, std::size_t(peers), Channels, 0, 0) : nullptr;
    if (!host)
        return false;
    // Both ends know a random number for their connection, and include it in the checksums of datagrams. Otherwise
    // anyone who knows a player's address could try all ports and end the connection with a forged datagram.
    host->checksum = enet_crc32;
    host->randomSeed = std::random_device()(); // source of that number
    host->maximumPacketSize = std::size_t(Network::TransmitProtocol::NetworkConfig::MessageMaxSize);
    const int room = 1 << 22; // bytes, for short stalls: 1,000 players send 30,000 datagrams per second
    if (isServer && setsockopt(host->socket, SOL_SOCKET, SO_RCVBUFFORCE, &room, sizeof room) != 0)
        enet_socket_set_option(host->socket, ENET_SOCKOPT_RCVBUF, room); // without root, the system allows less
    host->mtu = DatagramSize;
    for (std::size_t i = 0; i < host->peerCount; ++i)
        host->peers[i].mtu = DatagramSize;
    if (isServer)
        host->duplicatePeers = PeersOfOneAddress;
    host->intercept = [](ENetHost*, ENetEvent*)
    { return int(active->HandleTicket() || active->DisconnectIfQueueTooLong()); };
    return true;
}

// A client that wants to connect gets a ticket first, and must ask again with it. Senders with a forged address never
// receive their ticket, and the server stores nothing about them. Otherwise they could take all slots.
static enet_uint32 TicketFor(const ENetAddress& address, enet_uint32 period)
{
    static const enet_uint32 secret[] = {std::random_device()(), std::random_device()(), std::random_device()(),
                                         std::random_device()()};
    const enet_uint32 input[] = {secret[0], secret[1], secret[2], secret[3], address.host, address.port, period};
    unsigned char digest[SHA256_DIGEST_LENGTH];
    SHA256(reinterpret_cast<const unsigned char*>(input), sizeof input, digest);
    enet_uint32 ticket = 0;
    std::memcpy(&ticket, digest, sizeof ticket);
    return ticket;
}

// Handles the tickets, which ENet doesn't know. Returns true if ENet must ignore the datagram.
bool ReliableUdp::Link::HandleTicket()
{
    constexpr enet_uint8 notConnected[] = {0x0F, 0xFF}; // ENet's peer number for "not connected yet", after 4 flag bits
    constexpr enet_uint32 lifetime = 10000;             // ms; a ticket is still accepted during the next period
    const std::span<const enet_uint8> data(host->receivedData, host->receivedDataLength);
    if (data.size() < sizeof notConnected || (data[0] & notConnected[0]) != notConnected[0] ||
        data[1] != notConnected[1])
        return false;
    if (!isServer)
    {
        if (data.size() == sizeof notConnected + sizeof ticket)
            std::memcpy(&ticket, &data[sizeof notConnected], sizeof ticket);
        return true;
    }
    const bool hasTime = data[0] & ENET_PROTOCOL_HEADER_FLAG_SENT_TIME >> 8;
    const std::size_t offset = (hasTime ? sizeof(ENetProtocolHeader) : sizeof notConnected) +
                               sizeof(enet_uint32) /* checksum */ + offsetof(ENetProtocolConnect, data);
    enet_uint32 received = 0;
    if (data.size() < offset + sizeof received)
        return true;
    std::memcpy(&received, &data[offset], sizeof received);
    const enet_uint32 period = enet_time_get() / lifetime, valid = TicketFor(host->receivedAddress, period);
    if (received == valid || received == TicketFor(host->receivedAddress, period - 1))
        return false;
    std::array<enet_uint8, sizeof notConnected + sizeof valid> reply{notConnected[0], notConnected[1]};
    std::memcpy(&reply[sizeof notConnected], &valid, sizeof valid);
    const ENetBuffer buffer{reply.data(), reply.size()};
    enet_socket_send(host->socket, &host->receivedAddress, &buffer, 1);
    return true;
}

// Returns true if too many received messages wait for a missing one. ENet searches through all of them for each new
// message, so a client that omits a message on purpose could block the server for everyone.
static bool IsReceiveQueueTooLong(const ENetPeer& peer)
{
    constexpr int limit = 500; // a game sends 20 reliable messages per second, and is disconnected after 5 s of silence
    constexpr enet_uint32 maxFragments = 64; // per message; ENet allocates as many as the sender claims
    int queued = 0;
    for (const ENetChannel& channel : std::span(peer.channels, peer.channelCount))
        for (const ENetList* list : {&channel.incomingReliableCommands, &channel.incomingUnreliableCommands})
            for (const ENetListNode* next = list->sentinel.next; next != &list->sentinel; next = next->next)
                if (++queued > limit ||
                    reinterpret_cast<const ENetIncomingCommand*>(next)->fragmentCount > maxFragments)
                    return true;
    return false;
}

// Disconnects the sender of a datagram if IsReceiveQueueTooLong(). Returns true if ENet must ignore the datagram.
bool ReliableUdp::Link::DisconnectIfQueueTooLong()
{
    const std::size_t index = std::size_t(host->receivedData[0] & 0x0F) << 8 | host->receivedData[1];
    if (host->receivedDataLength < 2 || index >= host->peerCount || !IsReceiveQueueTooLong(host->peers[index]))
        return false;
    const Peer number = NumberOf(&host->peers[index]);
    enet_peer_disconnect_now(&host->peers[index], 0);
    Forget(number);
    return true;
}

void ReliableUdp::Link::ConnectWithTicket()
{
    sentTicket = ticket;
    ENetPeer& peer = host->peers[0];
    if (peer.state != ENET_PEER_STATE_CONNECTING)
        return;
    const ENetAddress address = peer.address;
    void* const number = peer.data;
    enet_peer_reset(&peer);
    enet_host_connect(host, &address, Channels, ENET_NET_TO_HOST_32(ticket));
    peer.data = number;
    enet_host_flush(host); // at once: the game chooses the server that connects fastest
}

void ReliableUdp::Link::Add(ENetPeer* peer)
{
    static std::atomic<Peer> last = 0;
    const Peer number = ++last;
    peer->data = reinterpret_cast<void*>(std::uintptr_t(number));
    connections[number] = {peer, enet_time_get()};
}

void ReliableUdp::Link::Send(ENetPeer* peer, std::span<const std::uint8_t> data, Delivery delivery)
{
    ENetPacket* const packet = enet_packet_create(data.data(), data.size(), FlagsOf(delivery));
    if (enet_peer_send(peer, ChannelFor(data, delivery), packet) < 0)
        enet_packet_destroy(packet); // the peer is disconnecting
    if (!isServer)
        enet_host_flush(host); // a server has too many peers to do this for each message
}

void ReliableUdp::Link::Forget(Peer number)
{
    const auto found = connections.find(number);
    if (found == connections.end())
        return;
    found->second.peer->data = nullptr;
    if (found->second.admitted || !isServer) // a server only reports clients that sent the right key
        notices.push_back({Kind::Disconnected, number, {}});
    connections.erase(found);
}

void ReliableUdp::Link::Service()
{
    active = this;
    ENetEvent event;
    while (enet_host_service(host, &event, 0) > 0)
    {
        switch (event.type)
        {
        case ENET_EVENT_TYPE_CONNECT:
            // By default, ENet drops some unreliable messages when round trip times vary. Turn this off.
            enet_peer_throttle_configure(event.peer, ENET_PEER_PACKET_THROTTLE_INTERVAL,
                                         ENET_PEER_PACKET_THROTTLE_ACCELERATION, 0);
            enet_peer_ping_interval(event.peer, enet_uint32(timeout / 25));
            // Raises ENet's own timeout to its maximum, so that DropSilentPeers acts first.
            enet_peer_timeout(event.peer, 0, ENET_PEER_TIMEOUT_MAXIMUM, 0);
            if (rejectsNewPeers)
                enet_peer_disconnect(event.peer, 0);
            else if (isServer)
                Add(event.peer);
            else
                Send(event.peer, {reinterpret_cast<const std::uint8_t*>(key.data()), key.size()},
                     Delivery::ReliableOrdered);
            break;
        case ENET_EVENT_TYPE_RECEIVE:
            Receive(NumberOf(event.peer), {event.packet->data, event.packet->dataLength});
            enet_packet_destroy(event.packet);
            break;
        case ENET_EVENT_TYPE_DISCONNECT:
            Forget(NumberOf(event.peer));
            break;
        case ENET_EVENT_TYPE_NONE:
            break;
        }
    }
    if (ticket != sentTicket)
        ConnectWithTicket();
    CheckPeers();
}

void ReliableUdp::Link::Receive(Peer number, std::span<const std::uint8_t> data)
{
    const auto found = connections.find(number);
    if (found == connections.end())
        return;
    Connection& connection = found->second;
    if (connection.admitted)
    {
        notices.push_back({Kind::Received, number, {data.begin(), data.end()}});
        return;
    }
    // The client's first message is the key. The server confirms it with a single byte.
    if (isServer && !std::equal(data.begin(), data.end(), key.begin(), key.end()))
    {
        if (std::exchange(lastRejected, connection.peer->address.host) != connection.peer->address.host)
            Log::Error(AddressOf(*connection.peer) +
                       " was rejected: the game has another key or version than this server");
        enet_peer_disconnect(connection.peer, 0);
        Forget(number);
        return;
    }
    if (isServer)
        Send(connection.peer, std::array<std::uint8_t, 1>{1}, Delivery::ReliableOrdered);
    connection.admitted = true;
    notices.push_back({Kind::Connected, number, {}});
}

void ReliableUdp::Link::CheckPeers()
{
    constexpr enet_uint32 period = 20; // ms; a server can have a thousand peers
    if (enet_time_get() - lastCheck < period)
        return;
    lastCheck = enet_time_get();
    LimitRetransmitDelay();
    DropSilentPeers();
}

// Makes ENet send lost messages again after about one round trip. By default, it doubles the wait after each loss, and
// all later reliable messages have to wait, too.
void ReliableUdp::Link::LimitRetransmitDelay()
{
    constexpr enet_uint32 shortest = 100;   // ms; even a nearby machine responds late when it is busy
    constexpr enet_uint32 downAfter = 1000; // ms of silence; then resend more often, to notice a restored connection
    for (const auto& [number, connection] : connections)
    {
        ENetPeer& peer = *connection.peer;
        ENetList& sent = peer.sentReliableCommands;
        const bool isDown = enet_time_get() - connection.lastData > downAfter;
        const enet_uint32 longest =
            isDown ? shortest : std::max(shortest, peer.roundTripTime + 4 * peer.roundTripTimeVariance);
        for (ENetListIterator next = enet_list_begin(&sent); next != enet_list_end(&sent); next = enet_list_next(next))
        {
            auto& command = *reinterpret_cast<ENetOutgoingCommand*>(next);
            command.roundTripTimeout = std::min(command.roundTripTimeout, longest);
        }
        if (!enet_list_empty(&sent))
        {
            const auto& oldest = *reinterpret_cast<ENetOutgoingCommand*>(enet_list_begin(&sent));
            peer.nextTimeout = oldest.sentTime + oldest.roundTripTimeout;
        }
    }
}

// Returns true if too many messages wait for the peer's acknowledgement. All of them are sent again and again.
static bool IsSendQueueTooLong(const ENetPeer& peer)
{
    constexpr int limit = 1000; // a round sends up to 50 per second, and silent peers are disconnected after 5 s
    const ENetList* const lists[] = {
        &peer.sentReliableCommands,
        &peer.outgoingCommands,
#if ENET_VERSION >= ENET_VERSION_CREATE(1, 3, 18)
        &peer.outgoingSendReliableCommands,
#endif
    };
    int waiting = 0;
    for (const ENetList* list : lists)
        for (const ENetListNode* next = list->sentinel.next; next != &list->sentinel; next = next->next)
            if (++waiting > limit)
                return true;
    return false;
}

void ReliableUdp::Link::DropSilentPeers()
{
    const enet_uint32 now = enet_time_get();
    for (auto next = connections.begin(); next != connections.end();)
    {
        auto& [number, connection] = *next++;
        // Both ends ping each other all the time, so silence means that the connection is down. Any data counts. ENet's
        // own timeout waits for acknowledgements, which take long to arrive after an interruption.
        if (std::exchange(connection.peer->incomingDataTotal, 0) && connection.admitted)
            connection.lastData = now;
        const int limit = isServer && !connection.admitted ? KeyTimeout : timeout;
        if (int(now - connection.lastData) < limit && !(isServer && IsSendQueueTooLong(*connection.peer)))
            continue;
        enet_peer_disconnect_now(connection.peer, 0);
        Forget(number);
    }
}

void ReliableUdp::Link::Run(std::shared_ptr<Link> link)
{
    for (;;)
    {
        {
            const std::lock_guard guard(link->lock);
            if (link->closed)
                return;
            if (!link->isServer || enet_time_get() - link->lastPoll >= ListenUpdatePeriod)
                link->Service();
        }
        if (link->isServer)
        {
            std::this_thread::sleep_for(std::chrono::milliseconds(ListenUpdatePeriod));
            continue;
        }
        enet_uint32 condition = ENET_SOCKET_WAIT_RECEIVE;
        enet_socket_wait(link->host->socket, &condition, ListenUpdatePeriod);
    }
}

void ReliableUdp::Link::RunClient(std::shared_ptr<Link> link, std::string hostName, int port)
{
    // The address comes from a server list, and may be invalid. Resolving it can take long. Don't hold the lock
    // meanwhile, because Poll() would block the main thread.
    ENetAddress address{};
    const bool isKnown = port > 0 && port <= 65535 && enet_address_set_host(&address, hostName.c_str()) == 0;
    const enet_uint32 firstByte = ENET_NET_TO_HOST_32(address.host) >> 24;
    const bool isUnicast = firstByte != 0 && firstByte < 224; // no broadcast or multicast
    address.port = enet_uint16(port);
    {
        const std::lock_guard guard(link->lock);
        if (link->closed)
            return;
        ENetPeer* peer = nullptr;
        if (isKnown && isUnicast && link->Open(nullptr, 1))
            peer = enet_host_connect(link->host, &address, Channels, 0);
        if (!peer)
        {
            link->notices.push_back({Kind::Disconnected, 0, {}});
            return;
        }
        link->Add(peer);
    }
    Run(std::move(link));
}

std::unique_ptr<ReliableUdp> ReliableUdp::Connect(const std::string& host, int port, const std::string& key)
{
    const auto link = std::make_shared<Link>(false, key);
    std::thread(Link::RunClient, link, host, port).detach();
    return std::unique_ptr<ReliableUdp>(new ReliableUdp(link));
}

std::unique_ptr<ReliableUdp> ReliableUdp::Listen(const std::string& address, int port, const std::string& key,
                                                 int peers)
{
    const auto link = std::make_shared<Link>(true, key);
    ENetAddress local{};
    local.port = enet_uint16(port);
    if (enet_address_set_host(&local, address.c_str()) < 0)
        throw std::runtime_error(Join("unknown address: ", address));
    if (!link->Open(&local, peers))
        throw std::runtime_error(
            errno == EADDRNOTAVAIL // usually the address of the router
                ? Join(address, " isn't an address of this machine; 0.0.0.0 listens on all of them")
                : Join("UDP port ", port, ": ", std::strerror(errno)));
    std::thread(Link::Run, link).detach();
    return std::unique_ptr<ReliableUdp>(new ReliableUdp(link));
}

ReliableUdp::~ReliableUdp()
{
    const std::lock_guard guard(_link->lock);
    for (const auto& [number, connection] : _link->connections)
        enet_peer_disconnect_now(connection.peer, 0);
    _link->closed = true; // the thread ends by itself, and closes the port
}

int ReliableUdp::Port() const
{
    const std::lock_guard guard(_link->lock);
    ENetAddress address{};
    if (!_link->host || enet_socket_get_address(_link->host->socket, &address) < 0)
        return 0;
    return address.port;
}

std::vector<ReliableUdp::Notice> ReliableUdp::Poll()
{
    const std::lock_guard guard(_link->lock);
    if (_link->isServer) // the worker thread only takes over while the server doesn't poll
    {
        _link->lastPoll = enet_time_get();
        _link->Service();
    }
    return std::exchange(_link->notices, {});
}

void ReliableUdp::Send(Peer peer, std::span<const std::uint8_t> data, Delivery delivery)
{
    const std::lock_guard guard(_link->lock);
    if (const auto found = _link->connections.find(peer); found != _link->connections.end())
        _link->Send(found->second.peer, data, delivery);
}

void ReliableUdp::Flush()
{
    const std::lock_guard guard(_link->lock);
    if (_link->host)
        enet_host_flush(_link->host);
}

void ReliableUdp::RejectNewPeers()
{
    const std::lock_guard guard(_link->lock);
    _link->rejectsNewPeers = true;
}

int ReliableUdp::RoundTrip(Peer peer) const
{
    const std::lock_guard guard(_link->lock);
    const auto found = _link->connections.find(peer);
    return found == _link->connections.end() ? 0 : int(found->second.peer->roundTripTime);
}

int ReliableUdp::Silence(Peer peer) const
{
    const std::lock_guard guard(_link->lock);
    const auto found = _link->connections.find(peer);
    return found == _link->connections.end() ? 0 : int(enet_time_get() - found->second.lastData);
}

std::string ReliableUdp::Address(Peer peer) const
{
    const std::lock_guard guard(_link->lock);
    const auto found = _link->connections.find(peer);
    return found == _link->connections.end() ? "" : AddressOf(*found->second.peer);
}

void ReliableUdp::Disconnect(Peer peer)
{
    const std::lock_guard guard(_link->lock);
    if (const auto found = _link->connections.find(peer); found != _link->connections.end())
        enet_peer_disconnect_later(found->second.peer, 0);
}
}
