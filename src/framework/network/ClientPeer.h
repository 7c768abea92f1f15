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

// Sends and receives network operations. Create it with std::make_shared<ClientPeer>(config, factory), set the
// handlers, and connect. A handler may close and release the peer; the rest of the datagram is then skipped.
class ClientPeer : public std::enable_shared_from_this<ClientPeer>
{
public:
    std::function<void(std::shared_ptr<INetworkEvent>)> OnReceiveNetworkEvent;
    std::function<void(std::shared_ptr<INetworkResponse>)> OnReceiveNetworkResponse;

    ClientPeer(const ConnectionConfig& config, NetworkOperationFactory factory); // throws unless the protocol is Udp
    ~ClientPeer();
    void OnReceiveNetworkStatusCode(std::function<void(NetworkStatusCode)> handler);

    void Connect() { _networkPeer->Connect(); }
    void Disconnect();
    void Send(const INetworkOperation& operation); // throws if it is incomplete or too large
    void OnDataReceived(std::span<const std::uint8_t> data);
    std::string ServerAddress() const { return _networkPeer->ServerAddress(); }

private:
    std::shared_ptr<BaseSocket> _networkPeer;
    NetworkOperationFactory _netOpFactory;
    // Collects deferred operations until one that isn't deferred is sent.
    Network::TransmitProtocol::BinaryCacheWriter _dataWriter;
    bool _areDefferedOperationsReliable = false, _areDefferedOperationsOrdered = false;
    bool _isClosed = false;
};
}
