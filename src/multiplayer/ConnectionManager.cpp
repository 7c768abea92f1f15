#include "multiplayer/ConnectionManager.h"

#include "engine/core/Log.h"
#include "framework/timing/YieldInstructions.h"
#include "multiplayer/LobbyManager.h"
#include "multiplayer/NetworkSettings.h"
#include "protocol/Version.h"

namespace Dromvex::Client
{
using Vek::Client::NetworkEngine;

static constexpr double BetweenRequests = 1; // seconds; avoids a request per tick if the server refuses at once

ClientSettingsRequest::ClientSettingsRequest()
{
    Url = NetworkSettings::Instance().MasterServerHost;
}

ConnectionManager::ConnectionManager()
{
    _onStatus.Subscribe({this, &ConnectionManager::OnNetworkStatus});
    _onAuth.Subscribe({this, &ConnectionManager::OnAuth});
    _onApplication.Subscribe({this, &ConnectionManager::OnApplication});
}

void ConnectionManager::StartConnection(std::function<void()> onConnectionProcessFinished)
{
    if (_isStarting) // called by a subscriber while the old connection was being closed
        return;
    _isStarting = true;
    _onConnectionProcessFinished = std::move(onConnectionProcessFinished);
    StopActiveConnectingProcess();
    SetConnectionInvalid();
    LobbyManager::Instance().ResetContextModels();
    _trouble = Silent;
    _stage = Stage::StartDisconnect;
    _connectingCourutine = Vek::TimingManager::Instance().StartCoroutine(Connect());
    _isStarting = false;
}

void ConnectionManager::SetConnectionInvalid()
{
    NetworkEngine::Instance().CloseConnection();
}

void ConnectionManager::StopActiveConnectingProcess()
{
    ++_attempt;
    GameServerChooserManager::Instance().StopSearch();
    if (!_connectingCourutine.IsCompleted())
        Vek::Log::Info("(!) ConnectionManager active connecting found, it will be terminated.");
    _connectingCourutine.Complete();
    _stage = Stage::None;
}

bool ConnectionManager::IsConnectedProperly() const
{
    return AuthManager::Instance().AuthValid() && NetworkEngine::Instance().IsConnected();
}

Vek::Enumerator ConnectionManager::Connect()
{
    _masterServerResponse.reset();
    while (_stage != Stage::None)
    {
        Step();
        co_yield Vek::YieldNextTick();
    }
    if (const auto finished = std::exchange(_onConnectionProcessFinished, nullptr))
        finished();
}

// ChooseServer() can finish immediately. If it found a server, the connection starts in the same step.
void ConnectionManager::Step()
{
    NetworkEngine& engine = NetworkEngine::Instance();
    if (_stage == Stage::StartDisconnect)
    {
        ++_attempt;
        if (engine.CurrentStatus() != NetworkEngine::Status::Disconnected)
            SetConnectionInvalid();
        _stage = Stage::StartReceiveConfig;
    }
    if (_stage == Stage::StartReceiveConfig && Vek::TimeInfo::RealSeconds() >= _nextRequest)
        RequestConfig();
    if (_stage == Stage::StartUpdateConfig || _stage == Stage::StartChooseServer)
        ChooseServer();
    if (_stage == Stage::StartConnectGameServer)
    {
        _stage = Stage::ConnectingGameServer;
        if (!engine.Connect(_actualGameServerConnectionConfig))
            _stage = Stage::StartDisconnect;
    }
    if (_stage == Stage::StartAuthenticate)
    {
        _stage = Stage::Authenticating;
        if (_login && _login->CurrentState() == Vek::Task::State::Active)
            _login->Destroy(); // from the previous connection; its timeout would end this login
        _login = std::make_shared<AuthTask>();
        _login->Launch();
    }
}

void ConnectionManager::RequestConfig()
{
    _stage = Stage::ReceivingConfig;
    _nextRequest = Vek::TimeInfo::RealSeconds() + BetweenRequests;
    const auto client =
        std::make_shared<Vek::Network::MasterServer::NetworkClient>(std::make_shared<Vek::Client::WebClient>());
    const auto take = [this, attempt = _attempt](bool success, ClientSettingsResponse& response)
    {
        if (attempt == _attempt)
            OnConfig(success, response);
    };
    client->Load<ClientSettingsResponse>(ClientSettingsRequest(), {this, take});
}

void ConnectionManager::OnConfig(bool success, ClientSettingsResponse& response)
{
    Vek::Log::Info(Join("ConnectionManager network settings model =", success ? "True" : "False"));
    const NetworkSettings& settings = NetworkSettings::Instance();
    if (success && !settings.Offline)
    {
        _masterServerResponse = response.GameServers;
        _trouble = response.GameServers.empty()            ? NoServer
                   : response.Protocol != Network::Version ? OtherVersion
                                                           : NoWay;
        Vek::Log::Info("ConnectionManager config recieved successfully");
        _stage = Stage::StartUpdateConfig;
    }
    else if (!settings.Offline)
    {
        LogWarning("ConnectionManager config request failed"); // not an error: the player may be offline
        _trouble = Silent;
        _stage = Stage::StartReceiveConfig;
    }
    if (settings.LocalMode && _masterServerResponse)
        _masterServerResponse = {{"127.0.0.1", settings.UdpPort}};
    if (settings.DevelopMode)
        _masterServerResponse = {{settings.DevelopServerEndpoint, settings.UdpPort}};
    if (settings.Offline)
        _stage = Stage::StartChooseServer;
}

void ConnectionManager::ChooseServer()
{
    _stage = Stage::ChoosingServer;
    GameServerChooserManager& chooser = GameServerChooserManager::Instance();
    chooser.SetupRemoteServerList(_masterServerResponse.value_or(std::vector<ClientSettingsResponse::Server>()));
    chooser.GetSuitableServerConfig(
        [this, attempt = _attempt](bool isFound, const ConnectionConfig& server)
        {
            if (attempt != _attempt)
                return;
            if (!isFound)
            {
                Vek::Log::Error("GameServerConnectionManager cannot choose suitable server, start from begining");
                _stage = Stage::StartDisconnect;
                return;
            }
            Vek::Log::Info("GameServerConnectionManager suitable server = " + server.Host);
            _actualGameServerConnectionConfig = server;
            _stage = Stage::StartConnectGameServer;
        });
}

void ConnectionManager::OnNetworkStatus(Vek::Client::NetworkEngineEvent& event)
{
    if (_stage < Stage::StartConnectGameServer)
        return;
    const std::string& host = _actualGameServerConnectionConfig.Host;
    switch (event.Status)
    {
    case NetworkEngine::Status::Disconnected:
        GameServerChooserManager::Instance().SetupSuitableServerIP("");
        Vek::Log::Error("ConnectionManager Disconnected while connecting game server, start from beginning");
        _stage = Stage::StartDisconnect;
        break;
    case NetworkEngine::Status::ConnectionInProcess:
        Vek::Log::Info("ConnectionInProcess ip=" + host);
        break;
    case NetworkEngine::Status::Connected:
        Vek::Log::Info("Connected to server ip=" + host + ", begin auth");
        _stage = Stage::StartAuthenticate;
        break;
    }
}

void ConnectionManager::OnAuth(AuthEvent& event)
{
    if (_stage != Stage::StartAuthenticate && _stage != Stage::Authenticating)
        return;
    if (event.AuthState == AuthState::FullyValid)
        _stage = Stage::None;
    else if (event.AuthState != AuthState::InProcess)
        _stage = Stage::StartDisconnect;
}

void ConnectionManager::OnApplication(Vek::ApplicationEvent& event)
{
    if (event.EventType != Vek::ApplicationEvent::Type::ApplicationQuit || !NetworkEngine::Instance().IsConnected())
        return;
    Vek::Log::Info("NetworkEngine CloseConnection");
    NetworkEngine::Instance().CloseConnection();
}
}
