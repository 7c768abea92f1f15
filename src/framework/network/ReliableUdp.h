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
    ReliableUnordered, // sent like ReliableOrdered, because no message uses it
    Sequenced,         // unreliable; drops messages that arrive after a newer one with the same operation code
    ReliableOrdered
};

// Messages over UDP. A worker thread keeps the connections alive while the main thread loads a level. A client has one
// peer, a server many. Both need the same key: clients with another one are rejected before anything else from them is
// read.
class ReliableUdp
{
public:
    using Peer = std::uint32_t; // unique number of a connection
    struct Notice
    {
        enum class Kind
        {
            Connected,
            Disconnected, // also when an attempt fails or is rejected
            Received
        };
        Kind kind;
        Peer peer;
        std::vector<std::uint8_t> data;
    };
    // Bytes per datagram. Some tunnels only transmit 1280, including headers, so larger datagrams would never arrive,
    // however often they are sent again. Longer messages are split. A sequenced message is lost if one of its parts is
    // lost.
    static constexpr std::uint32_t DatagramSize = 1200;
    static constexpr std::uint32_t ListenUpdatePeriod = 15; // ms, longest sleep of the thread
    static inline int DisconnectTimeout = 5000;             // ms of silence until a connection or an attempt ends
    static constexpr int KeyTimeout = 2000;                 // ms that a server waits for a client's key
    static constexpr int PeersOfOneAddress = 50;            // connections per IP address; enough for a school or a café

    static std::unique_ptr<ReliableUdp> Connect(const std::string& host, int port, const std::string& key);
    static std::unique_ptr<ReliableUdp> Listen(const std::string& address, int port, const std::string& key,
                                               int peers); // port 0: any free port; throws if the port is in use
    ~ReliableUdp();                                        // disconnects the peers without waiting for them

    int Port() const;
    std::vector<Notice> Poll(); // what happened since the last call
    void Send(Peer peer, std::span<const std::uint8_t> data, Delivery delivery);
    void Flush();                         // sends queued messages now; only needed by servers, as clients queue nothing
    void Disconnect(Peer peer);           // after everything sent to it has arrived
    void RejectNewPeers();                // existing connections stay
    int RoundTrip(Peer peer) const;       // ms; 0 if disconnected
    int Silence(Peer peer) const;         // ms since the last data from it; 0 if disconnected
    std::string Address(Peer peer) const; // always numeric, such as "192.0.2.7:5055"; empty if disconnected

private:
    struct Link;
    explicit ReliableUdp(std::shared_ptr<Link> link) : _link(std::move(link)) {}
    std::shared_ptr<Link> _link;
};
}
