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
    // Frame in which the last window closed. Reward windows replace each other within a frame. The next one is fully
    // blurred at once, so that the world doesn't flash up between them.
    static inline std::uint64_t endFrame = 0;
};
