#pragma once
#include "framework/network/NetworkOperationFactory.h"
#include "framework/network/Sockets.h"

namespace Vek::Client
{
using Network::TransmitProtocol::INetworkEvent;
using Network::TransmitProtocol::INetworkOperation;
using Network::TransmitProtocol::INetworkRequest;
using Network::TransmitProtocol::INetworkResponse;
using Network::TransmitProtocol::NetworkOperationFactory;

// Speaks in operations over one connection: std::make_shared<ClientPeer>(config, factory), then set the handlers and
// connect. A handler may close and let go of the peer; the rest of the datagram is then not read.
class ClientPeer : public std::enable_shared_from_this<ClientPeer>
{
public:
    std::function<void(std::shared_ptr<INetworkEvent>)> OnReceiveNetworkEvent;
    std::function<void(std::shared_ptr<INetworkResponse>)> OnReceiveNetworkResponse;

    ClientPeer(const ConnectionConfig& config, NetworkOperationFactory factory); // throws for an unknown protocol
    ~ClientPeer();
    void OnReceiveNetworkStatusCode(std::function<void(NetworkStatusCode)> handler);

    void Connect() { _networkPeer->Connect(); }
    void Disconnect();
    void Send(const INetworkOperation& operation); // throws when it is incomplete or too large
    void OnDataReceived(std::span<const std::uint8_t> data);
    std::string ServerAddress() const { return _networkPeer->ServerAddress(); }

private:
    std::shared_ptr<BaseSocket> _networkPeer;
    NetworkOperationFactory _netOpFactory;
    Network::TransmitProtocol::BinaryCacheWriter _dataWriter; // holds deferred operations until the next other one
    bool _areDefferedOperationsReliable = false, _areDefferedOperationsOrdered = false;
    bool _isClosed = false;
};
}
