#include "multiplayer/MultiplayerApplication.h"

#include "app/LaunchOptions.h"
#include "framework/network/HttpRequest.h"
#include "framework/network/WebManager.h"
#include "multiplayer/ConnectionManager.h"
#include "multiplayer/LobbyManager.h"
#include "multiplayer/MasterAddress.h"
#include "multiplayer/NetworkSettings.h"
#include "multiplayer/RoomManager.h"
#include "multiplayer/TimeSyncManager.h"
#include "protocol/Version.h"

namespace Dromvex::Client
{
MultiplayerApplication::MultiplayerApplication()
{
    Vek::Log::SetForceEngineLog(true);
    Vek::Log::SetPrintPrefix(true);
    Vek::Log::Info("Vek MultiplayerApplication Started");
    NetworkSettings& settings = NetworkSettings::Instance();
    if (const std::string& server = launchOptions.server; !server.empty())
    {
        settings.MasterServerHost = MasterAt(server);
        Vek::Client::HttpRequest::AllowPlainHttpFor(settings.MasterServerHost);
    }
    Network::NetworkConfig::ConnectionKey = Network::KeyOfVersion(settings.ConnectionKey);
    Vek::GlobalContext& context = Vek::GlobalContext::Instance();
    if (!context.Exist<Vek::TimingManager>()) // tests have their own
        context.Add<Vek::TimingManager>();
    context.Add<Vek::Client::NetworkEngine>();
    context.Add<AuthManager>();
    Vek::Client::NetworkEngine::Instance().Init(Network::RegisterMessages);
    context.Add<ConnectionManager>();
    context.Add<GameServerChooserManager>();
    context.Add<Vek::Client::WebManager>();
    context.Add<LobbyManager>();
    context.Add<MatchMakerManager>();
    context.Add<RoomManager>();
    context.Add<TimeSyncManager>();
}
}

void SceneContext::OnCreated()
{
    if (!Dromvex::Client::MultiplayerApplication::IsInitialized())
        Dromvex::Client::MultiplayerApplication::Initialize();
}

DESCRIBE(SceneContext, Component);
