#pragma once
// The game's window with an OpenGL ES 3.0 context, which is current on the thread that opened it. Passes the player's
// input to Input and the window's size to Screen. NextEvent returns what concerns the application.
#include <memory>
#include <string>

enum class WindowEvent
{
    Paused, // minimised, or in the background on a phone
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
        int width = 1280, height = 720; // when it is neither maximised nor full screen
        int monitor = 0;                // index; if there is no such monitor, the first one is used
        bool isMaximised = false;
        bool fullScreen = false;  // initially; F11 and Alt+Enter toggle it
        bool shown = true;        // false: works without a display, for screenshots in tests and CI
        bool fixedSize = false;   // keeps the size even if there is no room for a title bar
        bool ignoreFocus = false; // doesn't report focus and pause, to run two games on one machine
    };
    // If the window can't be opened, returns null and puts the reason into `why`.
    static std::unique_ptr<Window> Open(const Settings& settings, std::string* why = nullptr);
    ~Window();

    bool NextEvent(WindowEvent& event); // call this in each frame until it returns false
    void Swap();                        // shows the frame; waits for vertical sync if there is any
    bool IsMinimised() const;
    Settings Now() const;   // as last changed by the player
    double ShortestFrame(); // in seconds; vertical sync can make frames longer

private:
    struct Parts;
    explicit Window(std::unique_ptr<Parts> parts);
    std::unique_ptr<Parts> parts;
};
