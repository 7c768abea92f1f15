#pragma once
#include "engine/core/Component.h"

class GameMissionController;

// Demo mode: plays random quick rounds, over and over, until one is ended in the pause menu. Only the test scene
// QuickLaunch starts it.
class DemoAutopilot : public Component
{
public:
    static bool isEnabled() { return bool(__instance); }
    static void StartAutopilot();
    static void Kill();

private:
    void OnStarted() override;
    Routine Play();
    Routine StartQR(); // starts a round from the garage
    Routine StartGame(Ref<GameMissionController> round);
    static inline Ref<DemoAutopilot> __instance;
};
