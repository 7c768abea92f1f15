#pragma once
// Objects that stay over scene loads, and the two that are the garage: its rules and windows, and the hall around the
// cars. Both are hidden while a level is played.
#include "engine/core/Component.h"

class DontDestroyBoxholdScene;
namespace Boxhold
{
class DromvexShopController;
}

class DontDestroy : public Component
{
protected:
    void OnStarted() override { Owner().Survive(); }
};

class DontDestroyBoxhold : public DontDestroy
{
public:
    static bool IsLoaded() { return bool(__instance); }
    static bool IsInBoxhold();          // the garage is loaded and shown
    static void SetVisible(bool isVis); // shown again, the garage starts anew
    static inline Ref<DontDestroyBoxholdScene> sceneGeometry;

    Ref<Boxhold::DromvexShopController> controller;

private:
    void OnCreated() override;
    static inline Ref<DontDestroyBoxhold> __instance;
};

// Goes with a scene that is loaded alone; the garage then loads it again.
class DontDestroyBoxholdScene : public Component
{
public:
    static constexpr const char* kScene = "scene_Garage";
    static void LoadBoxholdGeometry();
    void SetVisible(bool isVis);

private:
    void OnStarted() override;
};
