#pragma once
// Plays as a person does: looks at the screen, taps, holds keys. The game goes on meanwhile, 60 frames a second.
// What is not there in time fails the test and tells what is on the screen instead.
// Paths are as in data files: the end of one is enough, "Play" or "Lobby/Play".
#include "engine/input/Input.h"

#include <functional>
#include <string>
#include <string_view>

class Person
{
public:
    float patience = 15; // seconds of game time

    void Wait(float seconds);
    bool WaitUntil(std::string_view what, const std::function<bool()>& isTrue);
    bool WaitFor(std::string_view path); // until it is on the screen
    bool WaitUntilGone(std::string_view path);
    bool Sees(std::string_view path) const;

    bool Tap(std::string_view path);                   // waits until it can be touched and rests
    void DoubleTap(std::string_view path);             // the second time whatever is there by then
    std::string Read(std::string_view path);           // its text, or the first one below it
    int ReadAmount(std::string_view path);             // "+1 200" is 1200
    void PutFinger(int finger, std::string_view path); // and leaves it there
    void LiftFinger(int finger);
    void Press(Key key); // for one frame
    void Hold(Key key, float seconds);
    void Drag(Vector2 from, Vector2 to, float seconds = 0.3f); // pixels

    static std::string Shown(); // every shown text with its path, a line each

private:
    Vector2 tapped{};
};
