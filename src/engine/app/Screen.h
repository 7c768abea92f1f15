#pragma once
// The size of the picture, the same with and without a window.
class Screen
{
public:
    static inline int width = 1280, height = 720; // pixels; of the window's shape

    // Pixels for each inch. The default makes every window a phone whose short side is 3.3 inches:
    // a monitor's real density would shrink the controls to a third.
    static inline float fixedDensity = 0; // 0: as said above
    static float Density() { return fixedDensity > 0 ? fixedDensity : float(width < height ? width : height) / 3.3f; }

    // Wishes of the game, fulfilled where there is a window.
    // Of the picture, which the window shows stretched. Not when whoever started the game has chosen a size.
    static void SetResolution(int wide, int high);
    static inline int targetFrameRate = 60; // at most, and never more than the display shows
    static inline bool neverSleeps = false; // no screen saver

private:
    friend class Window;
    static inline int wantedWidth = 0, wantedHeight = 0;
};
