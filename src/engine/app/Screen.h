#pragma once
// The size of the picture, the same with and without a window.
class Screen
{
public:
    static inline int width = 1280, height = 720; // pixels; follows the window
    static int Lines() { return width < height ? width : height; }

    static inline bool hasFocus = true; // the window; else the player is busy elsewhere

    // Pixels for each inch. The default makes every window a phone whose short side is 3.3 inches:
    // a monitor's real density would shrink the controls to a third.
    static inline float fixedDensity = 0; // 0: as said above
    static float Density() { return fixedDensity > 0 ? fixedDensity : float(Lines()) / 3.3f; }

    // Wishes of the game, fulfilled where there is a window.
    static inline int mostLines = 1 << 20;  // of the world's picture, which is stretched below the sharp interface
    static inline int targetFrameRate = 60; // or somewhat more, as it divides what the display shows
    static inline bool neverSleeps = false; // no screen saver, while it has the focus
    static inline bool isChosen = false;    // the size, by whoever started the game: the world has all lines, too
};
