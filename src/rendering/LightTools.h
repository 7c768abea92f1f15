#pragma once
// Light that comes with scenes of its own, and light that materials ask for by name.
#include "engine/core/Component.h"

// Loads a scene that only brings light anew, whenever the place that it lights is shown again.
class LightProbeUpdater : public Component // placed by nobody
{
public:
    std::string lightMapSceneName;
    bool isUseLightMapScene = true;
    void RefreshLight(); // does nothing while a refresh runs

protected:
    void OnDisabled() override { isOnRefresh = false; } // its routine has ended too
    bool isOnRefresh = false;

private:
    Routine Refresh();
};

// Tells the level's main light to all materials whose shader is named like it.
class LightShaderSaver : public Component // placed by nobody
{
    void OnStarted() override;
};
