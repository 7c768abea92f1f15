#pragma once
#include "engine/core/Component.h"

class ScreenBlur;

// Blurs the game world behind a window, except at low quality.
class BlurBehind : public Component
{
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    static constexpr float FadeTime = 0.25f; // seconds
    Ref<ScreenBlur> blur;                    // belongs to the camera that was active when the window opened
};
