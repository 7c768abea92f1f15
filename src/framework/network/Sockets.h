#pragma once
#include "framework/network/ReliableUdp.h"
#include "framework/timing/TimingCoroutine.h"

#include <functional>

namespace Vek::Client
{
enum class ConnectionProtocol
{
    Undefined,
    Udp,
    Tcp // not supported
};

struct ConnectionConfig
{
    std::string Host; // address or name
    int Port = 0;
    Client::ConnectionProtocol ConnectionProtocol = Client::ConnectionProtocol::Undefined;
    std::string EndPoint() const;
};

enum class SocketState
{
    Disconnected,
    Connecting,
    Connected,
    Disconnecting
};

enum class NetworkStatusCode
{
    Connect,
    Disconnect
};

// A connection that can be used once. Callbacks run on the main thread, during the ticks of TimingManager or inside
// Disconnect(). They may close and release the connection.
class BaseSocket : public std::enable_shared_from_this<BaseSocket>
{
public:
    std::function<void(std::span<const std::uint8_t>)> OnDataReceived;
    std::function<void(NetworkStatusCode)> OnStatusCodeReceived;

    explicit BaseSocket(ConnectionConfig config) : _connectionConfig(std::move(config)) {}
    virtual ~BaseSocket() { StopReceiveLoop(); }
    SocketState State() const { return _state; }
    const ConnectionConfig& Config() const { return _connectionConfig; }

    virtual void Connect() = 0;
    virtual void Disconnect() = 0;
    virtual void Send(std::span<const std::uint8_t> data, bool isReliable, bool isOrdered) = 0;
    virtual std::string ServerAddress() const = 0; // numeric address and port; empty if disconnected

protected:
    virtual Enumerator CoroutineReceiveLoop() = 0;
    void StartReceiveLoop();
    void StopReceiveLoop();
    void Report(NetworkStatusCode code);
    SocketState _state = SocketState::Disconnected;

private:
    ConnectionConfig _connectionConfig;
    TimingCoroutine _receivingDataLoop;
};

class UdpSocket : public BaseSocket
{
public:
    using BaseSocket::BaseSocket;
    void Connect() override;
    void Disconnect() override;
    void Send(std::span<const std::uint8_t> data, bool isReliable, bool isOrdered) override;
    std::string ServerAddress() const override { return _socket ? _socket->Address(_serverPeer) : ""; }
    static Delivery GetSendOptions(bool isReliable, bool isOrdered);

private:
    Enumerator CoroutineReceiveLoop() override;
    bool ReceiveOnce(); // returns false if the connection is closed
    void OnNotice(const ReliableUdp::Notice& notice);
    void OnPeerConnected(ReliableUdp::Peer peer);
    void OnPeerDisconnected();
    void OnNetworkReceive(std::span<const std::uint8_t> data);
    std::unique_ptr<ReliableUdp> _socket;
    ReliableUdp::Peer _serverPeer = 0;
};
}
