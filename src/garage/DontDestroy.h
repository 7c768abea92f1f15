#pragma once
// Objects that survive scene loads. One of them contains the garage's logic and camera, and is hidden while a level is
// played.
#include "engine/core/Component.h"

class DontDestroyBoxholdScene;
namespace Boxhold
{
class DromvexShopController;
}

class DontDestroy : public Component
{
protected:
    void OnStarted() override { Owner().MakePersistent(); }
};

class DontDestroyBoxhold : public DontDestroy
{
public:
    static bool IsLoaded() { return bool(__instance); }
    static bool IsInBoxhold();          // the garage is loaded and visible
    static void SetVisible(bool isVis); // showing it also restarts the garage
    static inline Ref<DontDestroyBoxholdScene> sceneGeometry;

    Ref<Boxhold::DromvexShopController> controller;

private:
    void OnCreated() override;
    static inline Ref<DontDestroyBoxhold> __instance;
};

// The hall around the cars. Loading another scene non-additively destroys it. The garage loads it again when the player
// returns.
class DontDestroyBoxholdScene : public Component
{
public:
    static constexpr const char* kScene = "scene_Garage";
    static void LoadBoxholdGeometry();
    void SetVisible(bool isVis);

private:
    void OnStarted() override;
};
