#pragma once
#include "framework/core/Event.h"
#include "framework/network/ClientPeer.h"

namespace Vek::Client
{
// Owns the connection to the game server. Received messages are launched as the events below.
class NetworkEngine : public BaseManager<NetworkEngine>
{
public:
    enum class Status
    {
        Connected,
        ConnectionInProcess,
        Disconnected
    };
    using IsInternetAvaliableDelegate = std::function<bool()>;

    NetworkEngine();
    // Call this once before the first connection. `registerMessages` registers every message class.
    void Init(void (*registerMessages)(), IsInternetAvaliableDelegate isInternetAvaliable = nullptr);
    bool Connect(const ConnectionConfig& config); // only while disconnected
    void CloseConnection();
    bool IsConnected() const { return _statusValue == Status::Connected; }
    Status CurrentStatus() const { return _statusValue; }
    std::string ServerAddress() const { return _peer ? _peer->ServerAddress() : ""; } // such as "192.0.2.7:5055"
    bool Send(const INetworkOperation& operation); // returns false if not connected; throws if it can't be written

private:
    void ClearPeer();
    void SetStatus(Status status);
    void OnReceiveNetworkStatusCode(NetworkStatusCode code);
    static void OnReceiveNetworkEvent(std::shared_ptr<INetworkEvent> event);
    static void OnReceiveNetworkResponse(std::shared_ptr<INetworkResponse> response);
    IsInternetAvaliableDelegate _isInternetAvaliable;
    std::shared_ptr<ClientPeer> _peer;
    Status _statusValue = Status::Connected; // the constructor changes this to Disconnected, which launches an event
};

class NetworkEngineEvent : public Event
{
public:
    enum class Type
    {
        ChangedStatus
    };
    NetworkEngine::Status Status;
    Type CurrentType;
    NetworkEngineEvent(Type type, NetworkEngine::Status status) : Status(status), CurrentType(type) {}
    static NetworkEngineEvent CreateChangedStatus(NetworkEngine::Status status)
    {
        return {Type::ChangedStatus, status};
    }
};

class NetworkEventReceived : public Event
{
public:
    std::shared_ptr<INetworkEvent> NetworkEvent;
    explicit NetworkEventReceived(std::shared_ptr<INetworkEvent> event) : NetworkEvent(std::move(event)) {}
};

class NetworkResponseReceived : public Event
{
public:
    std::shared_ptr<INetworkResponse> NetworkResponse;
    explicit NetworkResponseReceived(std::shared_ptr<INetworkResponse> response) : NetworkResponse(std::move(response))
    {
    }
};
}
