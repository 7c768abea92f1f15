#pragma once
// Lays out and draws the interface, and dispatches touches.
#include "engine/core/Object.h"
#include "engine/maths/Maths.h"

class Rectangle;
struct Pointer;

class Interface
{
public:
    // While anything is blocking the interface, nothing can be touched. A block ends with its owner at the latest.
    static void Block(const Referable& owner); // each call needs its own Unblock
    static void Unblock(const Referable& owner);
    static bool IsBlocked();

    // False: no layout, so nothing can be seen or touched. Only for simulations of many rounds, never in the game.
    static inline bool isUsed = true;

    static inline float dragThreshold = 10; // pixels that a finger can move before it drags; more on dense screens

    // Protection from accidental taps: a button that has just appeared under a finger, or has just changed its text,
    // ignores the second click of a double click. Also, only one tap per frame counts, from all fingers and keys.
    static constexpr double ReactionTime = 0.8; // seconds in which players may still press what has just disappeared
    static constexpr double DoubleClick = 0.4;  // seconds; enough for a button that the player has just used
    static bool IsSecondClick(Vector2 pixel);   // whether a press there would be the second click of a double click
    static bool HasTapped();                    // whether there was a tap in this frame
    // Taps a button for a key. Shortly after another tap, this only works for the same button with the same text.
    // Returns false if the button is hidden, covered or blocked.
    static bool TapByKey(Object& button);

    // Lets any finger on driving controls hold them, even if it slid there or was down before they appeared. Fingers
    // that hold anything else don't count, except `ground`, the area behind the controls. Returns true if one has just
    // started.
    static bool HoldByAnyFinger(const Object& controls, const Object* ground);
    // Returns the last finger on the controls, or null. A hand resting beside them only counts if no thumb is on them.
    static const Pointer* LastPointerOn(const Object& controls);

    // Returns where a player would press a rectangle: its center, or that of the visible part if a list cuts it off. If
    // less than a third is visible, players can't recognize it, and this is the center of the whole.
    static Vector2 PointToPress(const Rectangle& place);

    // Updates sizes and positions at once. Otherwise this happens once per frame, after OnLateFrame.
    static void LayOutNow();

    // --- for tests and other scripted input. Paths are written as in data files: "Play", "Lobby/Play".
    static Object* FindShown(std::string_view path); // null: not on the screen
    static bool Tap(std::string_view path);          // false: hidden, covered or blocked
    static Object* ObjectAt(Vector2 pixel);          // what a finger would touch there, or null
};
