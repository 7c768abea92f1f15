#pragma once
#include "engine/core/Component.h"

// Startup screen: asks once for the player's consent, then loads the garage, or for new players their next lesson.
class GameCacher : public Component
{
public:
    static void ResolutionCalc();                 // only the first call has an effect
    static void ApplyLanguage();                  // as chosen in the settings
    static inline float screenScale = 1;          // resolution of the 3D view at startup, as a fraction of the screen's
    static inline float screenHardHeight = 720;   // pixels of the screen's shorter side at startup
    static inline float customUImultipler = 1;    // scales the touch controls on large screens
    static constexpr int kMaxResolution = 720;    // limit for the 3D view, pixels of the shorter side
    static constexpr const char* kGDPR = "kGDPR"; // preference; 0 or more: the player has agreed

    // For devices that need their own settings. Not used yet.
    struct SpecialSettings
    {
        float scrScale = 1; // fraction of the full resolution
        int targetFPS = 30;
        float customUImultipler = 1;
        void ApplySettings() const;
    };

    void ConfirmGDPR();
    void OpenURL(); // shows the privacy policy, or closes it

private:
    void OnStarted() override;
    void CheckGDPR();
    Routine StartLoadScene();
    Ref<Object> GDPRwindow, policyWindow, startPanel;
    static inline bool isUsed = false;
};

// Moves the startup image depending on the aspect ratio, so that the cars in it stay visible.
class UI_GameCacherLogoPos : public Component
{
public:
    float xPosAt169 = 0, xPosAt43 = 0; // units, on 16:9 and 4:3 screens

private:
    void OnFrame() override;
};
