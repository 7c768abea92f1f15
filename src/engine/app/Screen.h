#pragma once
// The size of the picture, the same with and without a window.
class Screen
{
public:
    static inline int width = 1280, height = 720; // pixels; follows the window

    // Pixels for each inch. The default makes every window a phone whose short side is 3.3 inches:
    // a monitor's real density would shrink the controls to a third.
    static inline float fixedDensity = 0; // 0: as said above
    static float Density() { return fixedDensity > 0 ? fixedDensity : float(width < height ? width : height) / 3.3f; }

    static inline bool neverSleeps = false; // no screen saver
};
