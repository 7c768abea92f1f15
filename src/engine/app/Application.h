#pragma once
// The main loop. With a window it runs at about Screen::targetFrameRate, without one as fast as possible.
#include <string>

struct RunSettings
{
    bool headless = false; // no visible window and no sound; each frame is 1/60 s
    float seconds = 0;     // how long to run; 0: until the player quits, or a single frame if headless
    std::string picture;   // file for a screenshot of the last frame, as PNG
    int width = 1280, height = 720;
    bool fixedSize = false;   // the size was set on the command line
    bool ignoreFocus = false; // keep running when the window loses focus, to play two games on one machine
};

class Application
{
public:
    static int Run(const RunSettings& settings);    // the program's exit code
    static void Quit();                             // after the current frame
    static void PassTime(float seconds, bool draw); // in one or more frames; draws only the last one
    // If true, the game catches up on a slow machine or after a hitch (with up to 0.5 s), by simulating several frames
    // for each one that it draws. Set during online rounds, where the other players don't wait. If false, the game
    // slows down instead.
    static inline bool keepsPace = false;
    static inline float behind = 0; // seconds that are left to simulate before the next frame is drawn
};
