#pragma once
// Lighting from separate scenes, and light parameters for materials.
#include "engine/core/Component.h"

// Reloads a scene that contains only lighting.
class LightProbeUpdater : public Component
{
public:
    std::string lightMapSceneName;
    bool isUseLightMapScene = true;
    void RefreshLight(); // ignored while a refresh is running

protected:
    void OnDisabled() override { isOnRefresh = false; } // a refresh ends when the object becomes inactive
    bool isOnRefresh = false;

private:
    Routine Refresh();
};

// Passes the level's main light to all materials whose shader has the same name as the light.
class LightShaderSaver : public Component
{
    void OnStarted() override;
};
