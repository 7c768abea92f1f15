#include "garage/DontDestroy.h"

#include "app/Screens.h"
#include "engine/core/World.h"
#include "garage/DromvexShopController.h"

void DontDestroyBoxhold::OnCreated()
{
    if (KeepFirst(__instance, this))
        Screens::garage = &Owner();
}

bool DontDestroyBoxhold::IsInBoxhold()
{
    return Screens::IsGarageShown();
}

void DontDestroyBoxhold::SetVisible(bool isVis)
{
    if (!__instance)
        return;
    __instance->Owner().SetActive(isVis);
    if (isVis)
        __instance->controller->ReStart();
    if (sceneGeometry)
        sceneGeometry->SetVisible(isVis);
}

void DontDestroyBoxholdScene::LoadBoxholdGeometry()
{
    World::Load(kScene, /*additive*/ true);
}

void DontDestroyBoxholdScene::OnStarted()
{
    if (KeepFirst(DontDestroyBoxhold::sceneGeometry, this))
        SetVisible(true);
}

void DontDestroyBoxholdScene::SetVisible(bool isVis)
{
    Owner().SetActive(isVis);
    if (isVis)
        World::SetActiveScene(kScene);
}

DESCRIBE(DontDestroy, Component);
DESCRIBE(DontDestroyBoxhold, DontDestroy, controller);
DESCRIBE(DontDestroyBoxholdScene, Component);
