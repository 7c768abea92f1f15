#pragma once
#include "engine/core/Component.h"

class ScreenBlur;

// On a window that lies over the world: what is behind it goes out of focus.
class BlurBehind : public Component
{
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    static constexpr float FadeTime = 0.25f; // seconds
    Ref<ScreenBlur> blur;                    // of the camera that showed the world when the window opened
};
