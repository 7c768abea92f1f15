#include "framework/network/ClientPeer.h"

#include "framework/core/Log.h"

#include <stdexcept>

namespace Vek::Client
{
using namespace Network::TransmitProtocol;

ClientPeer::ClientPeer(const ConnectionConfig& config, NetworkOperationFactory factory)
    : _netOpFactory(factory), _dataWriter(NetworkConfig::MessageMaxSize)
{
    if (config.ConnectionProtocol != ConnectionProtocol::Udp)
        throw std::out_of_range("this protocol is not supported");
    _networkPeer = std::make_shared<UdpSocket>(config);
    _networkPeer->OnDataReceived = [this](std::span<const std::uint8_t> data) { OnDataReceived(data); };
}

ClientPeer::~ClientPeer()
{
    _networkPeer->OnDataReceived = nullptr;
    _networkPeer->OnStatusCodeReceived = nullptr;
    _networkPeer->Disconnect();
}

void ClientPeer::OnReceiveNetworkStatusCode(std::function<void(NetworkStatusCode)> handler)
{
    _networkPeer->OnStatusCodeReceived = std::move(handler);
}

void ClientPeer::Disconnect()
{
    _isClosed = true;
    _networkPeer->Disconnect();
}

void ClientPeer::Send(const INetworkOperation& operation)
{
    _netOpFactory.Serialize(_dataWriter, operation);
    _areDefferedOperationsReliable = _areDefferedOperationsReliable || operation.IsReliable;
    _areDefferedOperationsOrdered = _areDefferedOperationsOrdered || operation.IsOrdered;
    if (operation.IsDeffered)
        return;
    _networkPeer->Send(_dataWriter.Data(), _areDefferedOperationsReliable, _areDefferedOperationsOrdered);
    _dataWriter.Reset();
    _areDefferedOperationsReliable = _areDefferedOperationsOrdered = false;
}

void ClientPeer::OnDataReceived(std::span<const std::uint8_t> data)
{
    const auto alive = weak_from_this().lock();
    BinaryCacheReader reader(data);
    while (!_isClosed && !reader.IsEndOfData())
    {
        const auto operation = _netOpFactory.Deserialize(reader);
        if (!operation)
            continue;
        switch (operation->Type())
        {
        case NetworkOperationType::Response:
            if (const auto handle = OnReceiveNetworkResponse)
                handle(std::static_pointer_cast<INetworkResponse>(operation));
            break;
        case NetworkOperationType::Event:
            if (const auto handle = OnReceiveNetworkEvent)
                handle(std::static_pointer_cast<INetworkEvent>(operation));
            break;
        case NetworkOperationType::Request:
            throw std::runtime_error("Cannot handle with Request");
        }
    }
}
}
