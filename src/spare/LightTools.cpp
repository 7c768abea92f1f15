#include "spare/LightTools.h"

#include "engine/core/World.h"
#include "engine/drawing/Model.h"
#include "engine/drawing/Sun.h"

void LightProbeUpdater::RefreshLight()
{
    if (!isOnRefresh)
        StartRoutine(Refresh());
}

Routine LightProbeUpdater::Refresh()
{
    if (!isUseLightMapScene)
        co_return;
    isOnRefresh = true;
    if (World::IsLoaded(lightMapSceneName))
    {
        World::Unload(lightMapSceneName);
        while (World::IsLoaded(lightMapSceneName))
            co_yield NextFrame();
    }
    World::Load(lightMapSceneName, /*additive*/ true);
    while (!World::IsLoaded(lightMapSceneName))
        co_yield NextFrame();
    isOnRefresh = false;
}

void LightShaderSaver::OnStarted()
{
    constexpr std::string_view kLightName = "_Directional Light", kShaderName = kLightName;
    const Object* light = World::Find(kLightName);
    if (!light)
        return LogError("Light with name ", kLightName, " not found");
    const Sun* sun = light->Get<Sun>();
    if (!sun)
        return LogError(kLightName, " has not Light Component");
    int count = 0;
    const std::vector<Model*> renderers = World::FindAll<Model>();
    for (Model* renderer : renderers)
        if (renderer->SharedMaterial() && renderer->SharedMaterial()->shader == kShaderName)
        {
            Material& own = renderer->OwnMaterial();
            own.Set("__direction", Vector4(light->Forward(), 0));
            own.Set("__color", sun->color);
            own.Set("__intensity", sun->intensity);
            ++count;
        }
    LogError("Apply complete. ", count, " materials in ", renderers.size(), " renderers.");
}

DESCRIBE(LightProbeUpdater, Component, lightMapSceneName, isUseLightMapScene);
DESCRIBE(LightShaderSaver, Component);
