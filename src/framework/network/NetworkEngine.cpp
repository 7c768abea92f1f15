#include "framework/network/NetworkEngine.h"

#include "framework/core/Log.h"

namespace Vek::Client
{
static std::string NameOf(NetworkEngine::Status status)
{
    static constexpr std::array names{"Connected", "ConnectionInProcess", "Disconnected"};
    return names[std::size_t(status)];
}

NetworkEngine::NetworkEngine()
{
    SetStatus(Status::Disconnected);
}

void NetworkEngine::Init(void (*registerMessages)(), IsInternetAvaliableDelegate isInternetAvaliable)
{
    _isInternetAvaliable = std::move(isInternetAvaliable);
    registerMessages();
}

bool NetworkEngine::Connect(const ConnectionConfig& config)
{
    if (_statusValue != Status::Disconnected)
    {
        Log::Error("Cannot OpenConnection because Status =" + NameOf(_statusValue));
        return false;
    }
    ClearPeer();
    _peer = std::make_shared<ClientPeer>(config, NetworkOperationFactory());
    _peer->OnReceiveNetworkEvent = OnReceiveNetworkEvent;
    _peer->OnReceiveNetworkResponse = OnReceiveNetworkResponse;
    _peer->OnReceiveNetworkStatusCode([this](NetworkStatusCode code) { OnReceiveNetworkStatusCode(code); });
    if (_isInternetAvaliable && !_isInternetAvaliable())
        return false;
    _peer->Connect();
    SetStatus(Status::ConnectionInProcess);
    return true;
}

bool NetworkEngine::Send(const INetworkOperation& operation)
{
    if (!IsConnected())
    {
        Log::Error("Cannot send request");
        return false;
    }
    _peer->Send(operation);
    return true;
}

void NetworkEngine::CloseConnection()
{
    ClearPeer();
    SetStatus(Status::Disconnected);
}

void NetworkEngine::ClearPeer()
{
    // Close the old peer silently, and before the status changes: subscribers may reconnect at once.
    if (const auto peer = std::exchange(_peer, nullptr))
    {
        peer->OnReceiveNetworkStatusCode(nullptr);
        peer->Disconnect();
    }
}

void NetworkEngine::OnReceiveNetworkStatusCode(NetworkStatusCode code)
{
    SetStatus(code == NetworkStatusCode::Connect ? Status::Connected : Status::Disconnected);
}

void NetworkEngine::OnReceiveNetworkEvent(std::shared_ptr<INetworkEvent> event)
{
    NetworkEventReceived(std::move(event)).Launch();
}

void NetworkEngine::OnReceiveNetworkResponse(std::shared_ptr<INetworkResponse> response)
{
    NetworkResponseReceived(std::move(response)).Launch();
}

void NetworkEngine::SetStatus(Status status)
{
    if (std::exchange(_statusValue, status) == status)
        return;
    Log::Info("NetworkEngine changed status to " + NameOf(status));
    NetworkEngineEvent::CreateChangedStatus(status).Launch();
}
}
