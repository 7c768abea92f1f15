#pragma once
#include "framework/network/NetworkEngine.h"
#include "multiplayer/MultiplayerApplication.h"
#include "multiplayer/NetworkSettings.h"

// Those of online play, with the settings of the test that runs: they may be there already, made by another one or by a
// scene. Tests of the framework leave none behind.
inline void MakeManagers()
{
    if (!Vek::Client::NetworkEngine::IsInitializedAsContext())
        Dromvex::Client::MultiplayerApplication::Initialize();
    using Vek::Network::TransmitProtocol::NetworkConfig;
    NetworkConfig::ConnectionKey = Dromvex::Client::NetworkSettings::Instance().ConnectionKey;
}
