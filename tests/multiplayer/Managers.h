#pragma once
#include "framework/network/NetworkEngine.h"
#include "multiplayer/MultiplayerApplication.h"
#include "multiplayer/NetworkSettings.h"

// Creates the managers for online play, unless an earlier test or a scene has already done so, and applies the
// connection key from the current settings. Tests of the framework remove all managers.
inline void MakeManagers()
{
    if (!Vek::Client::NetworkEngine::IsInitializedAsContext())
        Dromvex::Client::MultiplayerApplication::Initialize();
    using Vek::Network::TransmitProtocol::NetworkConfig;
    NetworkConfig::ConnectionKey = Dromvex::Client::NetworkSettings::Instance().ConnectionKey;
}
