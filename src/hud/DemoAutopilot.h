#pragma once
#include "engine/core/Component.h"

class GameMissionController;

// Plays the game by itself, to show it: from the garage into some quick round, drives it to its end, and back, over and
// over. It lives until somebody ends a round in the pause window.
class DemoAutopilot : public Component
{
public:
    static bool isEnabled() { return bool(__instance); }
    static void StartAutopilot();
    static void Kill();

private:
    void OnStarted() override;
    Routine Play();
    Routine StartQR();                                   // out of the garage
    Routine StartGame(Ref<GameMissionController> round); // and to its end
    static inline Ref<DemoAutopilot> __instance;
};
