#pragma once
// Touches, keys and the gamepad, updated once per frame. Positions are in pixels from the lower left corner. Short taps
// are never lost: a key that goes down and up between two frames is down in one frame and up in the next.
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
    PadButton0, PadButtonLast = PadButton0 + 19, // gamepad buttons are keys, too
    Count
};
// Right and up are positive; triggers are at -1 when released.
enum class Axis : uint8_t { Horizontal, Vertical, Gas, Brake };
// clang-format on

enum class TouchPhase : uint8_t
{
    Began,
    Moved,
    Stationary,
    Ended, // touches that have ended or were cancelled are listed for one last frame
    Cancelled
};

struct Touch
{
    int finger = 0; // constant from Began to Ended
    Vector2 position{};
    Vector2 moved{}; // since the previous frame
    TouchPhase phase = TouchPhase::Began;
    bool IsDown() const { return phase < TouchPhase::Ended; }
};

struct Wheel // mouse wheel
{
    Vector2 position{};
    Vector2 turned{}; // notches in this frame; right and away from the player are positive
};

enum class Device : uint8_t
{
    Keyboard,
    Gamepad,
    Fingers,
    Mouse // implies that there is a keyboard, too
};

class Input
{
public:
    // Determines which controls are shown. Before any input, it is the gamepad if one is connected, otherwise the
    // keyboard.
    static Device LastUsed();
    static bool IsPadLost();                // the gamepad in use was disconnected, and nothing was used since
    static inline bool hasPadSigns = false; // the gamepad has symbols instead of the letters A, B, X and Y
    // Letters printed on the keys A to Z. Keys mean positions: Key::A is labelled Q on a French keyboard.
    static inline std::string letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";
    static bool WentDown(Key key);
    static bool IsHeld(Key key);
    static bool WentUp(Key key);
    static float GetAxis(Axis axis);         // -1 to 1; a trigger reads 0 until it is first used
    static Vector2 Stick();                  // left stick, or the D-pad as a fully pushed stick
    static std::span<const Touch> Touches(); // in the order in which they began
    static const Wheel& MouseWheel();
    static constexpr Vector2 Nowhere{-1, -1};
    static Vector2 MousePosition();  // `Nowhere` outside the window, except while dragging
    static std::string_view Typed(); // text entered in this frame, UTF-8

    static constexpr Key PadButton(int number) { return Key(int(Key::PadButton0) + number); } // 0 to 19
    static Key KeyNamed(std::string_view name); // "left", "m", "f5", "joystick button 10"; Key::None if unknown

    // Input for the next frame, from the window or from scripted players.
    static void SetKey(Key key, bool down);
    static void SetAxis(Axis axis, float value);
    static void SetPad(bool isThere);
    static void TouchDown(int finger, Vector2 position);
    static void TouchMove(int finger, Vector2 position);
    static void TouchUp(int finger, bool cancelled = false);
    static void TurnWheel(Vector2 position, Vector2 notches);
    static void Type(std::string_view text);
    static void ReleaseAll(); // for example when the window loses focus: the game isn't notified of later releases

    static void NextFrame(); // applies the new input; called at the start of each frame
    static void Reset();
};

inline constexpr int MouseFinger = 100; // the left mouse button counts as a finger

struct EitherKey // two keys with the same meaning
{
    Key one, other;
    bool IsHeld() const { return Input::IsHeld(one) || Input::IsHeld(other); }
    bool WentDown() const { return Input::WentDown(one) || Input::WentDown(other); }
    bool WentUp() const { return Input::WentUp(one) || Input::WentUp(other); }
};

inline constexpr EitherKey LeftKey{Key::Left, Key::A}, RightKey{Key::Right, Key::D}, UpKey{Key::Up, Key::W},
    DownKey{Key::Down, Key::S};

// In menus: press the focused button, and go back.
inline constexpr EitherKey PressKey{Key::Enter, Input::PadButton(0)}, BackKey{Key::Escape, Input::PadButton(1)};

inline constexpr Key PadShoulderLeft = Input::PadButton(4), PadShoulderRight = Input::PadButton(5),
                     PadStart = Input::PadButton(7), PadUp = Input::PadButton(11), PadDown = Input::PadButton(12),
                     PadLeft = Input::PadButton(15), PadRight = Input::PadButton(16);
