#pragma once
#include "multiplayer/AuthManager.h"
#include "multiplayer/GameServerChooserManager.h"

namespace Dromvex::Client
{
struct ClientSettingsRequest : Vek::Network::MasterServer::INetworkRequest // to the master server
{
    ClientSettingsRequest();
};

// From nothing to a place on a game server: asks the master server where to play, takes the nearest, logs in. Whatever
// fails, it begins again, until it is there or somebody stops it.
class ConnectionManager : public Vek::BaseManager<ConnectionManager>
{
public:
    enum class Stage
    {
        None, // connected, or never started
        StartDisconnect,
        StartReceiveConfig,
        ReceivingConfig,
        StartUpdateConfig,
        UpdatingConfig, // never entered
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
    // What keeps him from playing, as the end of a text's key: ID_mp_...
    std::string_view Trouble() const { return _trouble; }
    const ConnectionConfig& ActualGameServerConnectionConfig() const { return _actualGameServerConnectionConfig; }

    // The master says nothing; it knows of no game server; it does, and none lets this game in, or not this version.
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
    int _attempt = 0; // answers to an earlier one come too late
    bool _isStarting = false;
    double _nextRequest = 0; // s of real time
    std::function<void()> _onConnectionProcessFinished;
    Vek::TimingCoroutine _connectingCourutine;
    std::shared_ptr<AuthTask> _login;                                                 // the last one
    std::optional<std::vector<ClientSettingsResponse::Server>> _masterServerResponse; // the game servers
    ConnectionConfig _actualGameServerConnectionConfig;
    Vek::EventObserver<Vek::Client::NetworkEngineEvent> _onStatus;
    Vek::EventObserver<AuthEvent> _onAuth;
    Vek::EventObserver<Vek::ApplicationEvent> _onApplication;
};
}
