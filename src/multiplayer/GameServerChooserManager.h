#pragma once
#include "framework/core/Task.h"
#include "framework/network/ClientPeer.h"
#include "framework/network/NetworkClient.h"
#include "framework/storage/LocalStorage.h"

namespace Dromvex::Client
{
using Vek::Client::ConnectionConfig;

// Response of the master server.
struct ClientSettingsResponse : Vek::Network::MasterServer::IResponseData
{
    struct Server
    {
        std::string Ip;
        int PortUdp = 0;
    };
    std::vector<Server> GameServers;
    int Protocol = 0; // Network::Version of the master server
    void Read(const nlohmann::json& data) override;
};

// Connects to a game server briefly to measure its ping.
class GameServerPingTask : public Vek::SubscribableTask<GameServerPingTask>
{
public:
    explicit GameServerPingTask(ClientSettingsResponse::Server model) : Model(std::move(model)) {}
    ~GameServerPingTask() override { ClearPeer(); }
    const ClientSettingsResponse::Server Model;
    bool PingCompleted = false;
    double PingResult = -1; // seconds, -1 until measured
    void Activate() override;
    void ClearPeer();

private:
    void OnStatus(Vek::Client::NetworkStatusCode code);
    std::shared_ptr<Vek::Client::ClientPeer> _peer;
    double _startMeasurementTime = 0;
};

class GameServerPingHandlerItem // a server that is being measured
{
public:
    explicit GameServerPingHandlerItem(const ClientSettingsResponse::Server& server);
    ClientSettingsResponse::Server Model;
    std::shared_ptr<GameServerPingTask> Task;
    bool Completed() const { return Task->PingCompleted; }
    void Stop();
};

// Measures the ping of all servers in parallel.
class GameServerPingHandler
{
public:
    using Callback = std::function<void(const ClientSettingsResponse::Server* best)>; // null if no server responds
    // Seconds: maximum wait for a response; minimum wait, so that several servers can respond and be compared.
    static constexpr float PING_MAX_TIMEOUT = 10, PINT_MIN_COMPARE = 1;
    void PingServers(std::vector<ClientSettingsResponse::Server> list, Callback callback);
    void Stop() { _pinging.Complete(); }
    ~GameServerPingHandler() { Stop(); }

private:
    Vek::Enumerator Run(std::vector<ClientSettingsResponse::Server> list, Callback callback);
    Vek::TimingCoroutine _pinging;
};

// Chooses the game server with the lowest ping.
class GameServerChooserManager : public Vek::BaseManager<GameServerChooserManager>
{
public:
    using Callback = std::function<void(bool isFound, const ConnectionConfig& server)>;

    void SetupRemoteServerList(std::vector<ClientSettingsResponse::Server> list);
    void GetSuitableServerConfig(Callback callback); // cancels a search that is still running
    void StopSearch() { _pingHandler.Stop(); }
    ClientSettingsResponse::Server ChoosedServerConfigModel;
    // If the server list contains this address, it is chosen without measuring pings. The game itself only clears it.
    std::string SuitableServerIP() { return _choosedServerIp.Value(); }
    void SetupSuitableServerIP(std::string address) { _choosedServerIp.SetValue(std::move(address)); }
    static ConnectionConfig CreateConnectionConfig(const ClientSettingsResponse::Server& server);

private:
    std::vector<ClientSettingsResponse::Server> _remoteServerList;
    Vek::LocalStorageParam<std::string> _choosedServerIp{"choosedServerIp"};
    GameServerPingHandler _pingHandler;
};
}
