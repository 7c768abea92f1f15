#pragma once
#include "framework/core/Task.h"
#include "framework/network/ClientPeer.h"
#include "framework/network/NetworkClient.h"
#include "framework/storage/LocalStorage.h"

namespace Dromvex::Client
{
using Vek::Client::ConnectionConfig;

// What the master server tells.
struct ClientSettingsResponse : Vek::Network::MasterServer::IResponseData
{
    struct Server
    {
        std::string Ip;
        int PortUdp = 0;
    };
    std::vector<Server> GameServers;
    int Protocol = 0; // the version of its game
    void Read(const nlohmann::json& data) override;
};

// Connects to a server for a moment, to see how long it takes.
class GameServerPingTask : public Vek::SubscribableTask<GameServerPingTask>
{
public:
    explicit GameServerPingTask(ClientSettingsResponse::Server model) : Model(std::move(model)) {}
    ~GameServerPingTask() override { ClearPeer(); }
    const ClientSettingsResponse::Server Model;
    bool PingCompleted = false;
    double PingResult = -1; // seconds
    void Activate() override;
    void ClearPeer();

private:
    void OnStatus(Vek::Client::NetworkStatusCode code);
    std::shared_ptr<Vek::Client::ClientPeer> _peer;
    double _startMeasurementTime = 0;
};

class GameServerPingHandlerItem // one server, while all are measured
{
public:
    explicit GameServerPingHandlerItem(const ClientSettingsResponse::Server& server);
    ClientSettingsResponse::Server Model;
    std::shared_ptr<GameServerPingTask> Task;
    bool Completed() const { return Task->PingCompleted; }
    void Stop();
};

// Measures all servers at once.
class GameServerPingHandler
{
public:
    using Callback = std::function<void(const ClientSettingsResponse::Server* best)>; // none when nobody answers
    static constexpr float PING_MAX_TIMEOUT = 10, PINT_MIN_COMPARE = 1;               // seconds
    void PingServers(std::vector<ClientSettingsResponse::Server> list, Callback callback);
    void Stop() { _pinging.Complete(); }
    ~GameServerPingHandler() { Stop(); }

private:
    Vek::Enumerator Run(std::vector<ClientSettingsResponse::Server> list, Callback callback);
    Vek::TimingCoroutine _pinging;
};

// Finds the server that answers first.
class GameServerChooserManager : public Vek::BaseManager<GameServerChooserManager>
{
public:
    using Callback = std::function<void(bool isFound, const ConnectionConfig& server)>;

    void SetupRemoteServerList(std::vector<ClientSettingsResponse::Server> list);
    void GetSuitableServerConfig(Callback callback); // gives up a search that still runs
    void StopSearch() { _pingHandler.Stop(); }
    ClientSettingsResponse::Server ChoosedServerConfigModel;            // the last one
    std::string SuitableServerIP() { return _choosedServerIp.Value(); } // preferred, when it is listed
    void SetupSuitableServerIP(std::string address) { _choosedServerIp.SetValue(std::move(address)); }
    static ConnectionConfig CreateConnectionConfig(const ClientSettingsResponse::Server& server);

private:
    std::vector<ClientSettingsResponse::Server> _remoteServerList;
    Vek::LocalStorageParam<std::string> _choosedServerIp{"choosedServerIp"};
    GameServerPingHandler _pingHandler;
};
}
