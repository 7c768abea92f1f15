#pragma once
// The game's window with an OpenGL ES 3.0 context, current on the thread that opened it.
// Its events become Input, Screen and the signals of the application.
#include <memory>
#include <string>

enum class WindowEvent
{
    Paused, // minimised, or another app covers the phone's screen
    Resumed,
    Focus,
    Unfocus,
    Quit
};

class Window
{
public:
    struct Settings
    {
        int width = 1280, height = 720; // while it neither is maximised nor fills the screen
        int monitor = 0;                // if it is gone, the first one
        bool isMaximised = false;
        bool fullScreen = false;  // at first; F11 changes it
        bool shown = true;        // false: no display is needed; for pictures in tests and CI
        bool fixedSize = false;   // somebody asked for it: a title bar has to do with the rest
        bool ignoreFocus = false; // two games on one machine never both have it
    };
    // None when there is no display, or no OpenGL ES 3.0; `why` tells.
    static std::unique_ptr<Window> Open(const Settings& settings, std::string* why = nullptr);
    ~Window();

    bool NextEvent(WindowEvent& event); // until false, once a frame; feeds Input and Screen meanwhile
    void Swap();                        // shows the picture; waits for the display where there is one
    bool IsMinimised() const;           // nobody sees a picture
    Settings Now() const;               // as players have made it
    double ShortestFrame();             // seconds; a display that waits takes longer by itself

private:
    struct Parts;
    explicit Window(std::unique_ptr<Parts> parts);
    std::unique_ptr<Parts> parts;
};
