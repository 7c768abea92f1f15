#pragma once
#include "engine/core/Component.h"

// The start: asks once for the player's consent, then leads into the garage, or a new player into his first drive.
class GameCacher : public Component
{
public:
    static void ResolutionCalc();                                // only the first call counts
    static void ApplyLanguage();                                 // of the settings
    static inline float screenScale = 1, screenHardHeight = 720; // the screen's shorter side, pixels
    static inline float customUImultipler = 1;                   // of the HUD's size
    static constexpr int kMaxResolution = 720;                   // of the shorter side
    static constexpr const char* kGDPR = "kGDPR";                // 0 and more: agreed

    struct SpecialSettings // for a machine that needs its own
    {
        float scrScale = 1; // of the screen's size
        int targetFPS = 30;
        float customUImultipler = 1;
        void ApplySettings() const;
    };

    void ConfirmGDPR();
    void OpenURL(); // what is kept, and why

private:
    void OnStarted() override;
    void CheckGDPR();
    Routine StartLoadScene();
    Ref<Object> GDPRwindow, policyWindow, startPanel;
    static inline bool isUsed = false;
};

// Moves the first picture along with the shape of the screen, so that the logo's cars stay in sight.
class UI_GameCacherLogoPos : public Component
{
public:
    float xPosAt169 = 0, xPosAt43 = 0; // units
    static float Wideness();           // of the screen: 0 at 4:3, 1 at 16:9

private:
    void OnFrame() override;
};
