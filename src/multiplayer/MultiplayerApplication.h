#pragma once
#include "engine/core/Component.h"
#include "framework/core/GlobalContext.h"

namespace Dromvex::Client
{
// Makes the managers of online play, once, before anybody asks for one.
class MultiplayerApplication : public Vek::StaticSingleton<MultiplayerApplication>
{
public:
    MultiplayerApplication();
};
}

class SceneContext : public Component // in the first scenes that need them
{
    void OnCreated() override;
};
