#pragma once
// Lays out and draws the interface, and dispatches touches.
#include "engine/core/Object.h"
#include "engine/maths/Maths.h"

class Rectangle;
struct Pointer;

class Interface
{
public:
    // While the interface is blocked, nothing can be touched. Each Block needs its own Unblock, but a block also ends
    // when its owner is destroyed.
    static void Block(const Referable& owner);
    static void Unblock(const Referable& owner);
    static bool IsBlocked();

    // False: no layout, so nothing can be seen or touched. Only for simulations of many rounds, never in the game.
    static inline bool isUsed = true;

    static inline float dragThreshold = 10; // pixels that a finger can move before it drags; more on dense screens

    // Protection from accidental taps: a button that has just appeared under a finger, or has just changed its text,
    // ignores the second click of a double click. Also, taps are ignored while HasTapped is true.
    static constexpr double ReactionTime = 0.8; // seconds until players notice that a button has been replaced
    static constexpr double DoubleClick = 0.4;  // seconds; longest time between the clicks of a double click
    // Whether a press at this point would be the second click of a double click, on something that wasn't there before.
    static bool IsSecondClick(Vector2 pixel);
    static bool HasTapped(); // whether there was a tap in this frame, on a control whose TapMeaning isn't 0
    // Taps a button in response to a key. Shortly after another tap, this only has an effect on the same button with
    // the same text, or on one that accepts fast taps. Returns false if the button is hidden or covered, or the
    // interface is blocked.
    static bool TapByKey(Object& button);

    // Lets fingers hold driving controls that they didn't press, because they slid there or were down before the
    // controls appeared. Ignores fingers that hold another object, unless it is `ground`, the area behind the controls.
    // Returns true if a finger has just begun to hold a control.
    static bool HoldByAnyFinger(const Object& controls, const Object* ground);
    // Returns the last finger that holds one of the controls, or null. Fingers that came down beside a control, within
    // its `reach`, only count if there is no other finger, because they might belong to a resting hand.
    static const Pointer* LastPointerOn(const Object& controls);

    static Object* ObjectAt(Vector2 pixel); // what a finger would touch there, or null
    // Returns where a player would press a rectangle: its center, or if a list cuts it off, the center of its visible
    // part. If less than a third is visible, players can't recognize it, and the result is the center of the whole
    // rectangle.
    static Vector2 PointToPress(const Rectangle& place);

    // Updates sizes and positions at once. Otherwise this happens once per frame, after OnLateFrame.
    static void LayOutNow();

    // --- for tests and other scripted input. Paths are written as in data files: "Play", "Lobby/Play".
    static Object* FindShown(std::string_view path); // null if nothing is shown there or its Raycaster is off
    static bool Tap(std::string_view path);          // false if it can't be touched
};
