#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace Vek::Client
{
enum class Delivery
{
    Unreliable,
    ReliableUnordered, // arrives in order all the same: no message needs less
    Sequenced,         // late ones are dropped, those of one kind of message by themselves
    ReliableOrdered
};

// Datagrams over UDP, on a thread of their own that keeps the connections alive while the main thread loads a level.
// A client has one peer, a server many. Both must know the same key: whoever has another one is turned away before
// anything else of it is read.
class ReliableUdp
{
public:
    using Peer = std::uint32_t; // each connection has its own number
    struct Notice
    {
        enum class Kind
        {
            Connected,
            Disconnected, // also an attempt that failed or was refused
            Received
        };
        Kind kind;
        Peer peer;
        std::vector<std::uint8_t> data;
    };
    // Bytes of a datagram. Tunnels pass only 1280, headers included: larger ones would never arrive, however often they
    // are sent again. What doesn't fit into one is lost with any of its parts.
    static constexpr std::uint32_t DatagramSize = 1200;
    static constexpr std::uint32_t ListenUpdatePeriod = 15; // ms that the thread sleeps at most
    static inline int DisconnectTimeout = 5000;             // ms of silence that end a connection, or an attempt
    static constexpr int KeyTimeout = 2000;                 // ms that a server waits for a peer's key
    static constexpr int PeersOfOneAddress = 50;            // of a server: a school, a café

    static std::unique_ptr<ReliableUdp> Connect(const std::string& host, int port, const std::string& key);
    static std::unique_ptr<ReliableUdp> Listen(const std::string& address, int port, const std::string& key,
                                               int peers); // port 0: any free one. Throws when it is taken
    ~ReliableUdp();                                        // tells the peers, and does not wait for anything

    int Port() const;
    std::vector<Notice> Poll(); // what happened since the last call
    void Send(Peer peer, std::span<const std::uint8_t> data, Delivery delivery);
    void Flush();                         // a server's messages leave together: now, or by themselves a little later
    void Disconnect(Peer peer);           // after what was sent to it has arrived
    void TurnNewPeersAway();              // those that are connected stay
    int RoundTrip(Peer peer) const;       // ms; 0 for one that is gone
    int Silence(Peer peer) const;         // ms since anything came from it; 0 for one that is gone
    std::string Address(Peer peer) const; // "192.0.2.7:5055", whatever name led there; empty for one that is gone

private:
    struct Link;
    explicit ReliableUdp(std::shared_ptr<Link> link) : _link(std::move(link)) {}
    std::shared_ptr<Link> _link;
};
}
