#pragma once
// The whole interface of a frame: it lays out, draws, and hands out touches.
#include "engine/core/Object.h"
#include "engine/maths/Maths.h"

class Rectangle;
struct Pointer;

class Interface
{
public:
    // Nobody can touch anything while somebody blocks it. A block ends with its owner at the latest.
    static void Block(const Referable& owner); // counted
    static void Unblock(const Referable& owner);
    static bool IsBlocked();

    // False: nobody looks or taps, and nothing is laid out. For tables of a thousand rounds, never in the game.
    static inline bool isUsed = true;

    static inline float dragThreshold = 10; // pixels that a finger may move before it drags

    // One press, one deed. What has come under a finger, or says something new, takes no second half of a double click,
    // and nothing else is pressed in the frame of a tap, by a second finger or a key.
    static constexpr double ReactionTime = 0.8; // seconds: until then, one presses what has just gone
    static constexpr double DoubleClick = 0.4;  // seconds: enough for what isn't new to him
    static bool IsSecondHalf(Vector2 pixel);    // a finger that came down there now would be
    static bool HasTapped();                    // in this frame
    static bool TapByKey(Object& button);       // a key means the same button as before, wherever another one lies

    // What is held to steer is held by any finger that lies on it: one that has slid there, or was there before it
    // came. Those that hold something else stay there; the ground is nothing. True: one has just begun.
    static bool HoldByAnyFinger(const Object& controls, const Object* ground);
    // Of the fingers that hold something of it the last comer: a thumb, while the hand rests beside the controls.
    static const Pointer* LastOn(const Object& controls);

    // Where a finger would press it: of a tile that the edge of its list cuts off, in the piece that is seen. Of less
    // than a third nobody knows what it is.
    static Vector2 PlaceToPress(const Rectangle& place);

    // Sizes and places are known after each frame; in the middle of one, after this.
    static void LayOutNow();

    // --- for tests, and whatever else plays by itself. Paths as in data files: "Play", "Lobby/Play".
    static Object* FindShown(std::string_view path); // none: not on the screen
    static bool Tap(std::string_view path);          // false: not shown, covered or blocked
    static Object* ObjectAt(Vector2 pixel);          // what a finger would touch there
};
