#include "flow/UI_Loader.h"

#include "engine/core/World.h"

void UI_Loader::LoadUndeadUIs()
{
    if (_isReady || _isOnLoad)
        return;
    Object& loader = NewObject("UI_Loader");
    loader.MakePersistent();
    loader.Add<UI_Loader>();
}

void UI_Loader::OnStarted()
{
    StartRoutine(Load());
}

Routine UI_Loader::Load()
{
    if (!std::exchange(_isOnLoad, true)) // several loaders can exist before the first one starts
    {
        const SceneLoad load = World::Load(kUISceneName, /*additive*/ true);
        while (!load.IsDone())
            co_yield NextFrame();
        _isOnLoad = false;
        _isReady = true;
    }
    Owner().Destroy();
}

DESCRIBE(UI_Loader, Component);
