#pragma once
#include "framework/network/NetworkEngine.h"
#include "multiplayer/MultiplayerApplication.h"

// Those of online play. Tests of the framework leave none behind.
inline void MakeManagers()
{
    if (!Vek::Client::NetworkEngine::IsInitializedAsContext())
        Dromvex::Client::MultiplayerApplication::Initialize();
}
