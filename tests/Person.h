#pragma once
// Plays like a person: looks at the screen, taps, holds keys. The game runs at 60 FPS meanwhile. If something doesn't
// appear in time, the test fails and lists what is on the screen instead. Paths are as in data files; their end is
// enough: "Play" or "Lobby/Play".
#include "engine/input/Input.h"

#include <functional>
#include <string>
#include <string_view>

class Person
{
public:
    float patience = 15; // seconds of game time

    void Wait(float seconds);
    void WaitUntil(std::string_view what, const std::function<bool()>& isTrue);
    void WaitFor(std::string_view path); // until it is on the screen
    void WaitUntilGone(std::string_view path);
    bool Sees(std::string_view path) const;

    void Tap(std::string_view path);                   // scrolls to it, and waits until it can be touched
    void DoubleTap(std::string_view path);             // the second tap hits whatever is there by then
    std::string Read(std::string_view path);           // the object's text, or the first one below it
    int ReadAmount(std::string_view path);             // "+1 200" is 1200
    void PutFinger(int finger, std::string_view path); // holds it there until LiftFinger()
    void LiftFinger(int finger);
    void Press(Key key); // for one frame
    void Hold(Key key, float seconds);
    void Drag(Vector2 from, Vector2 to, float seconds = 0.3f); // pixels

    static std::string Shown(); // every visible text with its path, one per line

private:
    Vector2 tapped{};
};
