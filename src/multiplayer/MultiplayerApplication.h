#pragma once
#include "engine/core/Component.h"
#include "framework/core/GlobalContext.h"

namespace Dromvex::Client
{
// Creates the managers for online play, once, before their first use.
class MultiplayerApplication : public Vek::StaticSingleton<MultiplayerApplication>
{
public:
    MultiplayerApplication();
};
}

class SceneContext : public Component // for test scenes: creates MultiplayerApplication
{
    void OnCreated() override;
};
