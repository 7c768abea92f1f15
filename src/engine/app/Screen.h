#pragma once
// Size and settings of the screen. Also valid without a window.
class Screen
{
public:
    static inline int width = 1280, height = 720;                  // pixels; updated when the window changes
    static int Lines() { return width < height ? width : height; } // pixels on the short side

    static inline bool hasFocus = true;

    // Pixels per inch. By default, every window counts as a phone whose short side is 3.3 inches long. With the real
    // density of a monitor, the controls would shrink to a third.
    static inline float fixedDensity = 0; // for tests; 0: the default
    static float Density() { return fixedDensity > 0 ? fixedDensity : float(Lines()) / 3.3f; }

    // The following settings only matter if there is a window.
    static inline int maxWorldLines = 1 << 20; // limits Lines() of the 3D image; the interface stays sharp
    // FPS. A frame lasts a whole number of display refreshes, so the real rate can be higher: 75 FPS at 75 Hz.
    static inline int targetFrameRate = 60;
    static inline bool neverSleeps = false; // no screen saver while the window has focus
    static inline bool isSizeFixed = false; // set on the command line, so maxWorldLines is ignored
};
