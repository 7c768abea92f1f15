#include "multiplayer/GameServerChooserManager.h"

#include "engine/core/Log.h"
#include "framework/timing/YieldInstructions.h"

#include <nlohmann/json.hpp>

namespace Dromvex::Client
{
using Vek::Client::ConnectionProtocol;
using Vek::Client::NetworkStatusCode;

void ClientSettingsResponse::Read(const nlohmann::json& data)
{
    for (const nlohmann::json& server : data.at("GameServers"))
        if (const int port = server.at("PortUdp"); port > 0 && port <= 65535)
            GameServers.push_back({server.at("Ip"), port});
        else
            Vek::Log::Error(Join("a game server cannot have the port ", port));
}

void GameServerPingTask::Activate()
{
    SubscribableTask::Activate();
    _startMeasurementTime = Vek::TimeInfo::RealSeconds();
    _peer = std::make_shared<Vek::Client::ClientPeer>(GameServerChooserManager::CreateConnectionConfig(Model));
    _peer->OnReceiveNetworkStatusCode([this](NetworkStatusCode code) { OnStatus(code); });
    _peer->Connect();
}

void GameServerPingTask::OnStatus(NetworkStatusCode code)
{
    if (code != NetworkStatusCode::Connect) // it may not answer for ever: it just isn't chosen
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
    const std::string preferred = SuitableServerIP();
    for (const ClientSettingsResponse::Server& server : _remoteServerList)
        if (!preferred.empty() && server.Ip == preferred)
            return callback(true, CreateConnectionConfig(server));
    _pinging = Vek::TimingManager::Instance().StartCoroutine(PingServers(std::move(callback)));
}

Vek::Enumerator GameServerChooserManager::PingServers(Callback callback)
{
    std::vector<std::shared_ptr<GameServerPingTask>> tasks;
    for (std::size_t i = 0; i < _remoteServerList.size(); ++i)
    {
        Vek::Log::Info("Start ping server = " + _remoteServerList[i].Ip);
        tasks.push_back(std::make_shared<GameServerPingTask>(_remoteServerList[i]));
        tasks.back()->Launch();
        co_yield Vek::YieldNextTick();
    }
    const auto isBetter = [](const auto& one, const auto& other)
    { return one->PingCompleted && (!other->PingCompleted || one->PingResult < other->PingResult); };
    const double start = Vek::TimeInfo::RealSeconds();
    for (double waited = 0; waited <= PING_MAX_TIMEOUT; waited = Vek::TimeInfo::RealSeconds() - start)
    {
        const bool anyAnswered = std::ranges::any_of(tasks, [](const auto& task) { return task->PingCompleted; });
        if (waited > PINT_MIN_COMPARE && anyAnswered)
            break;
        co_yield Vek::YieldNextTick();
    }
    for (const auto& task : tasks)
    {
        task->ClearPeer();
        if (!task->PingCompleted)
            task->Destroy(); // it would wait for ever
        LogInfo("Log ip=", task->Model.Ip, " ping=", task->PingResult,
                " done=", task->PingCompleted ? "True" : "False");
    }
    const auto& best = *std::ranges::min_element(tasks, isBetter);
    callback(best->PingCompleted, best->PingCompleted ? CreateConnectionConfig(best->Model) : ConnectionConfig());
}
}
