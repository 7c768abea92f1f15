#pragma once
// Fingers, keys and the gamepad, frame by frame. Pixels count from the lower left corner.
// A short tap is never lost: what goes down and up between two frames is down in one frame and up in the next.
#include "engine/maths/Maths.h"
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

// clang-format off
enum class Key : uint8_t
{
    None, Left, Right, Up, Down, Space, Escape, Enter, Backspace, Delete, Home, End, Tab,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    PadButton0, PadButtonLast = PadButton0 + 19, // the gamepad's buttons are keys too
    Count
};
enum class Axis : uint8_t { Horizontal, Vertical, Gas, Brake }; // right and up are positive; triggers rest at -1
// clang-format on

enum class TouchPhase : uint8_t
{
    Began,
    Moved,
    Stationary,
    Ended, // listed once more in this phase, then gone
    Cancelled
};

struct Touch
{
    int finger = 0; // the same from began to ended
    Vector2 position{};
    Vector2 moved{}; // since the frame before
    TouchPhase phase = TouchPhase::Began;
    bool IsDown() const { return phase < TouchPhase::Ended; }
};

struct Wheel // of the mouse
{
    Vector2 position{};
    Vector2 turned{}; // notches in this frame, right and away from the hand
};

enum class Device : uint8_t
{
    Keyboard,
    Gamepad,
    Fingers,
    Mouse // where one is, there is a keyboard, too
};

class Input
{
public:
    static Device LastUsed(); // to name what the player has in his hands; before he uses any, a gamepad that is there
    static bool IsPadLost();  // the gamepad that he used went away, and he has touched nothing since
    static inline bool hasPadSigns = false; // on its buttons, where others have the letters A, B, X and Y
    // On the keys A to Z, which are meant by their place: a French keyboard has Q for A.
    static inline std::string letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";
    static bool WentDown(Key key);
    static bool IsHeld(Key key);
    static bool WentUp(Key key);
    static float GetAxis(Axis axis);         // -1 to 1; a trigger reads 0 until it is touched for the first time
    static Vector2 Stick();                  // or the cross, which is a stick pushed all the way
    static std::span<const Touch> Touches(); // in the order in which they came down
    static const Wheel& MouseWheel();
    static constexpr Vector2 Nowhere{-1, -1};
    static Vector2 MousePosition();  // pressed or not; `Nowhere` outside the window
    static std::string_view Typed(); // text of this frame, UTF-8

    static constexpr Key PadButton(int number) { return Key(int(Key::PadButton0) + number); } // 0 to 19
    static Key KeyNamed(std::string_view name); // "left", "m", "f5", "joystick button 10"; None when unknown

    // News for the next frame: from the window, or from a test that plays.
    static void SetKey(Key key, bool down);
    static void SetAxis(Axis axis, float value);
    static void SetPad(bool isThere);
    static void TouchDown(int finger, Vector2 position);
    static void TouchMove(int finger, Vector2 position);
    static void TouchUp(int finger, bool cancelled = false);
    static void TurnWheel(Vector2 position, Vector2 notches);
    static void Type(std::string_view text);
    static void ReleaseAll(); // the window lost its focus: nobody will tell what went up meanwhile

    static void NextFrame(); // takes the news in, once before each frame
    static void Reset();
};

inline constexpr int MouseFinger = 100; // the left mouse button is a finger

struct EitherKey // two that mean the same
{
    Key one, other;
    bool IsHeld() const { return Input::IsHeld(one) || Input::IsHeld(other); }
    bool WentDown() const { return Input::WentDown(one) || Input::WentDown(other); }
    bool WentUp() const { return Input::WentUp(one) || Input::WentUp(other); }
};

// The arrows, and the letters that lie like them for the left hand: by their place, whatever is printed on them.
inline constexpr EitherKey LeftKey{Key::Left, Key::A}, RightKey{Key::Right, Key::D}, UpKey{Key::Up, Key::W},
    DownKey{Key::Down, Key::S};

// What presses a button, and what leads back, in every window.
inline constexpr EitherKey PressKey{Key::Enter, Input::PadButton(0)}, BackKey{Key::Escape, Input::PadButton(1)};

// Other buttons of the gamepad: its shoulders, the one that pauses, and the cross.
inline constexpr Key PadShoulderLeft = Input::PadButton(4), PadShoulderRight = Input::PadButton(5),
                     PadStart = Input::PadButton(7), PadUp = Input::PadButton(11), PadDown = Input::PadButton(12),
                     PadLeft = Input::PadButton(15), PadRight = Input::PadButton(16);
