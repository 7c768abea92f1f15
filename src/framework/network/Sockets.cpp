#include "framework/network/Sockets.h"

#include "engine/core/Log.h"
#include "framework/core/Log.h"
#include "framework/network/NetworkOperation.h"
#include "framework/timing/TimingManager.h"
#include "framework/timing/YieldInstructions.h"

namespace Vek::Client
{
std::string ConnectionConfig::EndPoint() const
{
    return Join(Host, ":", Port);
}

void BaseSocket::StartReceiveLoop()
{
    if (_receivingDataLoop.IsCompleted())
        _receivingDataLoop = TimingManager::Instance().StartCoroutine(CoroutineReceiveLoop());
}

void BaseSocket::StopReceiveLoop()
{
    _receivingDataLoop.Complete();
    _receivingDataLoop = {};
}

void BaseSocket::Report(NetworkStatusCode code)
{
    if (const auto report = OnStatusCodeReceived) // a copy, because the callback may replace it
        report(code);
}

void UdpSocket::Connect()
{
    Log::Info("UDPSocket Connect ");
    _state = SocketState::Connecting;
    _socket =
        ReliableUdp::Connect(Config().Host, Config().Port, Network::TransmitProtocol::NetworkConfig::ConnectionKey);
    StartReceiveLoop();
}

void UdpSocket::Disconnect()
{
    if (_state == SocketState::Disconnected)
        return;
    _state = SocketState::Disconnecting;
    _socket.reset();
    _serverPeer = 0;
    _state = SocketState::Disconnected;
    Report(NetworkStatusCode::Disconnect);
}

Delivery UdpSocket::GetSendOptions(bool isReliable, bool isOrdered)
{
    if (isReliable)
        return isOrdered ? Delivery::ReliableOrdered : Delivery::ReliableUnordered;
    return isOrdered ? Delivery::Sequenced : Delivery::Unreliable;
}

void UdpSocket::Send(std::span<const std::uint8_t> data, bool isReliable, bool isOrdered)
{
    if (_serverPeer)
        _socket->Send(_serverPeer, data, GetSendOptions(isReliable, isOrdered));
    else
        Log::Error("UDPSocket server peer == null");
}

Enumerator UdpSocket::CoroutineReceiveLoop()
{
    while (ReceiveOnce())
        co_yield YieldNextTick();
}

bool UdpSocket::ReceiveOnce()
{
    const auto alive = shared_from_this(); // a callback may release the last reference
    if (!_socket)
        return false;
    for (const ReliableUdp::Notice& notice : _socket->Poll())
    {
        try
        {
            OnNotice(notice);
        }
        catch (...)
        {
            Log::Error(std::current_exception());
        }
        if (!_socket)
            return false;
    }
    return true;
}

void UdpSocket::OnNotice(const ReliableUdp::Notice& notice)
{
    switch (notice.kind)
    {
    case ReliableUdp::Notice::Kind::Connected:
        return OnPeerConnected(notice.peer);
    case ReliableUdp::Notice::Kind::Disconnected:
        return OnPeerDisconnected();
    case ReliableUdp::Notice::Kind::Received:
        return OnNetworkReceive(notice.data);
    }
}

void UdpSocket::OnPeerConnected(ReliableUdp::Peer peer)
{
    Log::Info("UDPSocket OnPeerConnected " + _socket->Address(peer), Log::Type::EngineConsole);
    _serverPeer = peer;
    _state = SocketState::Connected;
    Report(NetworkStatusCode::Connect);
}

void UdpSocket::OnPeerDisconnected()
{
    Log::Info("UDPSocket OnPeerDisconnected", Log::Type::EngineConsole);
    Disconnect();
}

void UdpSocket::OnNetworkReceive(std::span<const std::uint8_t> data)
{
    if (const auto receive = OnDataReceived; receive && !data.empty()) // a copy, because the callback may replace it
        receive(data);
}
}
