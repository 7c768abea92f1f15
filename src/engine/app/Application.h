#pragma once
// Runs the frames: in a window at the display's pace, or without one, as fast as the machine allows.
#include <string>

struct RunSettings
{
    bool headless = false; // no window, no sound, frames of 1/60 s
    float seconds = 0;     // of game time; 0: until somebody quits
    std::string picture;   // the last frame is written there as PNG
    int width = 1280, height = 720;
    bool fixedSize = false;   // it was asked for
    bool ignoreFocus = false; // two games on one machine never both have it
};

class Application
{
public:
    static int Run(const RunSettings& settings);    // the program's exit code
    static void Quit();                             // after this frame
    static void PassTime(float seconds, bool draw); // one picture
    // With others who play on: on a slow machine, or after a hitch, the game goes on where it would be by now. Alone,
    // the player would rather have it slow down.
    static inline bool keepsPace = false;
    static inline float behind = 0; // s that further frames make up for before the next picture
};
