#pragma once
#include "multiplayer/AuthManager.h"
#include "multiplayer/GameServerChooserManager.h"

namespace Dromvex::Client
{
struct ClientSettingsRequest : Vek::Network::MasterServer::INetworkRequest // to the master server
{
    ClientSettingsRequest();
};

// Connects to a game server: gets the server list from the master server, chooses the nearest one, connects and logs
// in. After any failure it starts over, until it succeeds or is stopped.
class ConnectionManager : public Vek::BaseManager<ConnectionManager>
{
public:
    enum class Stage
    {
        None, // no attempt is running: connected, stopped, or the connection was lost later
        StartDisconnect,
        StartReceiveConfig,
        ReceivingConfig,
        StartUpdateConfig,
        UpdatingConfig, // unused
        StartChooseServer,
        ChoosingServer,
        StartConnectGameServer,
        ConnectingGameServer,
        StartAuthenticate,
        Authenticating
    };
    ConnectionManager();
    ~ConnectionManager() override { _connectingCourutine.Complete(); }
    void StartConnection(std::function<void()> onConnectionProcessFinished = {});
    void StopActiveConnectingProcess();
    bool IsConnectedProperly() const;
    Stage ConnectingStage() const { return _stage; }
    // Why the player is offline. This is the last part of a text key, after ID_mp_.
    std::string_view Trouble() const { return _trouble; }
    const ConnectionConfig& ActualGameServerConnectionConfig() const { return _actualGameServerConnectionConfig; }

    // Values of Trouble(): the master server doesn't respond; it lists no game servers; none of them can be reached or
    // accepts this client; the same, but the master server has another version.
    static constexpr std::string_view Silent = "silent", NoServer = "no_server", NoWay = "no_way",
                                      OtherVersion = "version";

private:
    static void SetConnectionInvalid();
    Vek::Enumerator Connect();
    void Step();
    void RequestConfig();
    void OnConfig(bool success, ClientSettingsResponse& response);
    void ChooseServer();
    void OnNetworkStatus(Vek::Client::NetworkEngineEvent& event);
    void OnAuth(AuthEvent& event);
    void OnApplication(Vek::ApplicationEvent& event);

    Stage _stage = Stage::None;
    std::string_view _trouble = Silent;
    int _attempt = 0; // responses to earlier attempts are ignored
    bool _isStarting = false;
    double _nextRequest = 0; // seconds of real time
    std::function<void()> _onConnectionProcessFinished;
    Vek::TimingCoroutine _connectingCourutine;
    std::shared_ptr<AuthTask> _login;
    std::optional<std::vector<ClientSettingsResponse::Server>> _masterServerResponse;
    ConnectionConfig _actualGameServerConnectionConfig;
    Vek::EventObserver<Vek::Client::NetworkEngineEvent> _onStatus;
    Vek::EventObserver<AuthEvent> _onAuth;
    Vek::EventObserver<Vek::ApplicationEvent> _onApplication;
};
}
