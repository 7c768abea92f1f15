#include "multiplayer/GameServerChooserManager.h"

#include "engine/core/Log.h"
#include "framework/timing/YieldInstructions.h"
#include "protocol/Version.h"

#include <nlohmann/json.hpp>

namespace Dromvex::Client
{
using Vek::Client::ConnectionProtocol;
using Vek::Client::NetworkStatusCode;

void ClientSettingsResponse::Read(const nlohmann::json& data)
{
    Protocol = data.value("Protocol", Network::Version);
    for (const nlohmann::json& server : data.at("GameServers"))
        if (const int port = server.at("PortUdp"); port > 0 && port <= 65535)
            GameServers.push_back({server.at("Ip"), port});
        else
            Vek::Log::Error(Join("invalid port of a game server: ", port));
}

void GameServerPingTask::Activate()
{
    SubscribableTask::Activate();
    _startMeasurementTime = Vek::TimeInfo::RealSeconds();
    _peer = std::make_shared<Vek::Client::ClientPeer>(GameServerChooserManager::CreateConnectionConfig(Model),
                                                      Vek::Client::NetworkOperationFactory());
    _peer->OnReceiveNetworkStatusCode([this](NetworkStatusCode code) { OnStatus(code); });
    _peer->Connect();
}

void GameServerPingTask::OnStatus(NetworkStatusCode code)
{
    if (code != NetworkStatusCode::Connect) // the attempt has failed, so this server isn't chosen
        return;
    PingResult = Vek::TimeInfo::RealSeconds() - _startMeasurementTime;
    PingCompleted = true;
    ClearPeer();
    Complete();
}

void GameServerPingTask::ClearPeer()
{
    if (const auto peer = std::exchange(_peer, nullptr))
    {
        peer->OnReceiveNetworkStatusCode(nullptr);
        peer->Disconnect();
    }
}

ConnectionConfig GameServerChooserManager::CreateConnectionConfig(const ClientSettingsResponse::Server& server)
{
    return {server.Ip, server.PortUdp, ConnectionProtocol::Udp};
}

void GameServerChooserManager::SetupRemoteServerList(std::vector<ClientSettingsResponse::Server> list)
{
    _remoteServerList = std::move(list);
}

void GameServerChooserManager::GetSuitableServerConfig(Callback callback)
{
    Vek::Log::Info("Getting suitable server");
    StopSearch();
    if (_remoteServerList.empty())
    {
        Vek::Log::Info("No suitable server for ping");
        return callback(false, {});
    }
    const auto choose = [this, callback = std::move(callback)](const ClientSettingsResponse::Server* server)
    {
        if (!server)
            return callback(false, {});
        ChoosedServerConfigModel = *server;
        callback(true, CreateConnectionConfig(*server));
    };
    const std::string preferred = SuitableServerIP();
    for (const ClientSettingsResponse::Server& server : _remoteServerList)
        if (!preferred.empty() && server.Ip == preferred)
            return choose(&server);
    _pingHandler.PingServers(_remoteServerList, choose);
}

// -------------------------------------------------------------------------------------------- pinging all servers
GameServerPingHandlerItem::GameServerPingHandlerItem(const ClientSettingsResponse::Server& server)
    : Model(server), Task(std::make_shared<GameServerPingTask>(server))
{
    Task->Launch();
}

void GameServerPingHandlerItem::Stop()
{
    Task->ClearPeer();
    if (!Completed())
        Task->Destroy(); // otherwise the running task would keep itself alive forever
}

void GameServerPingHandler::PingServers(std::vector<ClientSettingsResponse::Server> list, Callback callback)
{
    Stop();
    _pinging = Vek::TimingManager::Instance().StartCoroutine(Run(std::move(list), std::move(callback)));
}

Vek::Enumerator GameServerPingHandler::Run(std::vector<ClientSettingsResponse::Server> list, Callback callback)
{
    std::vector<GameServerPingHandlerItem> _data;
    for (std::size_t i = 0; i < list.size(); ++i)
    {
        Vek::Log::Info("Start ping server = " + list[i].Ip);
        _data.emplace_back(list[i]);
        co_yield Vek::YieldNextTick();
    }
    const double start = Vek::TimeInfo::RealSeconds();
    for (double waited = 0; waited <= PING_MAX_TIMEOUT; waited = Vek::TimeInfo::RealSeconds() - start)
    {
        if (waited > PINT_MIN_COMPARE && std::ranges::any_of(_data, &GameServerPingHandlerItem::Completed))
            break;
        co_yield Vek::YieldNextTick();
    }
    const GameServerPingHandlerItem* best = nullptr;
    for (GameServerPingHandlerItem& item : _data)
    {
        item.Stop();
        LogInfo("Log ip=", item.Model.Ip, " ping=", item.Task->PingResult,
                " done=", item.Completed() ? "True" : "False");
        if (item.Completed() && (!best || item.Task->PingResult < best->Task->PingResult))
            best = &item;
    }
    callback(best ? &best->Model : nullptr);
}
}
