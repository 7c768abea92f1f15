#include "engine/input/Input.h"

#include "engine/core/World.h"

static constexpr int KeyCount = int(Key::Count);

struct KeyState
{
    bool held = false, wentDown = false, wentUp = false;
    bool Changed() const { return wentDown || wentUp; }
};

struct InputEvent
{
    enum Kind : uint8_t
    {
        KeyChange,
        FingerDown,
        FingerMove,
        FingerUp
    } kind;
    bool IsKey() const { return kind == KeyChange; }
    int which; // key or finger
    Vector2 position{};
    bool on = false; // KeyChange: the key is down. FingerUp: the touch was cancelled
};

static std::array<KeyState, KeyCount> keys;
static std::array<float, 4> axes, nextAxes;
static std::vector<Touch> touches;
static std::vector<InputEvent> events, postponed;
static Wheel wheel, nextWheel;
static Vector2 mouse = Input::Nowhere;
static std::string typed, nextTyped;
static std::optional<Device> lastUsed;
static bool hasPad, isPadLost;

Device Input::LastUsed()
{
    return lastUsed.value_or(hasPad ? Device::Gamepad : Device::Keyboard);
}

bool Input::IsPadLost()
{
    return isPadLost && !lastUsed;
}

bool Input::WentDown(Key key)
{
    return keys[int(key)].wentDown;
}

bool Input::IsHeld(Key key)
{
    return keys[int(key)].held;
}

bool Input::WentUp(Key key)
{
    return keys[int(key)].wentUp;
}

float Input::GetAxis(Axis axis)
{
    return axes[int(axis)];
}

Vector2 Input::Stick()
{
    const auto held = [](Key button) { return float(IsHeld(button)); };
    const Vector2 cross{held(PadRight) - held(PadLeft), held(PadUp) - held(PadDown)};
    return cross == Vector2(0) ? Vector2{GetAxis(Axis::Horizontal), GetAxis(Axis::Vertical)} : cross;
}

std::span<const Touch> Input::Touches()
{
    return touches;
}

const Wheel& Input::MouseWheel()
{
    return wheel;
}

Vector2 Input::MousePosition()
{
    return mouse;
}

std::string_view Input::Typed()
{
    return typed;
}

Key Input::KeyNamed(std::string_view name)
{
    static const std::map<std::string, Key, std::less<>> names = []
    {
        std::map<std::string, Key, std::less<>> all = {
            {"left", Key::Left},     {"right", Key::Right}, {"up", Key::Up},
            {"down", Key::Down},     {"space", Key::Space}, {"escape", Key::Escape},
            {"return", Key::Enter},  {"enter", Key::Enter}, {"backspace", Key::Backspace},
            {"delete", Key::Delete}, {"home", Key::Home},   {"end", Key::End},
            {"tab", Key::Tab},
        };
        for (int i = 0; i < 26; ++i)
            all[std::string(1, char('a' + i))] = Key(int(Key::A) + i);
        for (int i = 0; i < 10; ++i)
            all[Join(i)] = Key(int(Key::Digit0) + i);
        for (int i = 0; i < 12; ++i)
            all[Join("f", i + 1)] = Key(int(Key::F1) + i);
        for (int i = 0; i < 20; ++i)
            all[Join("joystick button ", i)] = PadButton(i);
        return all;
    }();
    const auto found = names.find(name);
    return found == names.end() ? Key::None : found->second;
}

void Input::SetKey(Key key, bool down)
{
    if (down)
        lastUsed = key >= Key::PadButton0 && key <= Key::PadButtonLast ? Device::Gamepad : Device::Keyboard;
    if (key != Key::None)
        events.push_back({InputEvent::KeyChange, int(key), {}, down});
}

void Input::SetAxis(Axis axis, float value)
{
    if (axis <= Axis::Vertical && std::abs(value) > 0.5f) // triggers are at -1 when released
        lastUsed = Device::Gamepad;
    nextAxes[int(axis)] = Clamp(value, -1, 1);
}

void Input::SetPad(bool isThere)
{
    if (!isThere && LastUsed() == Device::Gamepad)
    {
        isPadLost = true;
        lastUsed.reset();
    }
    hasPad = isThere;
}

void Input::TouchDown(int finger, Vector2 position)
{
    lastUsed = finger == MouseFinger ? Device::Mouse : Device::Fingers;
    events.push_back({InputEvent::FingerDown, finger, position});
}

void Input::TouchMove(int finger, Vector2 position)
{
    events.push_back({InputEvent::FingerMove, finger, position});
}

void Input::TouchUp(int finger, bool cancelled)
{
    events.push_back({InputEvent::FingerUp, finger, {}, cancelled});
}

void Input::TurnWheel(Vector2 position, Vector2 notches)
{
    nextWheel = {position, nextWheel.turned + notches};
}

void Input::Type(std::string_view text)
{
    nextTyped += text;
}

void Input::ReleaseAll()
{
    for (int i = 0; i < KeyCount; ++i)
        if (keys[i].held)
            SetKey(Key(i), false);
    for (const Touch& touch : touches)
        if (touch.IsDown())
            TouchUp(touch.finger, true);
    const auto rest = [](Axis trigger) { return axes[int(trigger)] == 0 ? 0.f : -1.f; };
    nextAxes = {0, 0, rest(Axis::Gas), rest(Axis::Brake)};
}

static Touch* FindTouch(int finger)
{
    for (Touch& touch : touches)
        if (touch.finger == finger)
            return &touch;
    return nullptr;
}

// Returns false if this key or finger has already changed in this frame, so that the event must wait for the next one.
static bool Apply(const InputEvent& item)
{
    if (item.kind == InputEvent::KeyChange)
    {
        KeyState& key = keys[item.which];
        if (key.held == item.on)
            return true; // key repeat
        if (key.Changed())
            return false;
        key = {item.on, item.on, !item.on};
        return true;
    }
    Touch* touch = FindTouch(item.which);
    switch (item.kind)
    {
    case InputEvent::FingerDown:
        if (touch)
            return touch->IsDown(); // while the old touch is listed as ended, the new one waits
        touches.push_back({item.which, item.position, {}, TouchPhase::Began});
        return true;
    case InputEvent::FingerMove:
        if (item.which == MouseFinger)
            mouse = item.position;
        if (!touch)
        {
            // A finger that stayed down during ReleaseAll. Without TouchPhase::Began, it can steer, but not press
            // buttons.
            if (item.which != MouseFinger)
                touches.push_back({item.which, item.position, {}, TouchPhase::Moved});
            return true;
        }
        if (!touch->IsDown() || touch->phase == TouchPhase::Began) // the first frame shows where the finger came down
            return false;
        touch->moved += item.position - touch->position;
        touch->position = item.position;
        touch->phase = TouchPhase::Moved;
        return true;
    default:
        if (!touch || !touch->IsDown())
            return !touch;
        if (touch->phase == TouchPhase::Began)
            return false;
        touch->phase = item.on ? TouchPhase::Cancelled : TouchPhase::Ended;
        return true;
    }
}

void Input::NextFrame()
{
    for (KeyState& key : keys)
        key.wentDown = key.wentUp = false;
    std::erase_if(touches, [](const Touch& touch) { return !touch.IsDown(); });
    for (Touch& touch : touches)
    {
        touch.moved = {};
        touch.phase = TouchPhase::Stationary;
    }
    axes = nextAxes;
    wheel = std::exchange(nextWheel, {});
    typed.swap(nextTyped);
    nextTyped.clear();

    postponed.clear();
    const auto isBehindPostponed = [](const InputEvent& item)
    {
        return std::ranges::any_of(postponed, [&](const InputEvent& other)
                                   { return item.which == other.which && item.IsKey() == other.IsKey(); });
    };
    for (const InputEvent& item : events)
        if (isBehindPostponed(item) || !Apply(item))
            postponed.push_back(item);
    events.swap(postponed);
}

void Input::Reset()
{
    keys = {};
    axes = nextAxes = {};
    wheel = nextWheel = {};
    mouse = Nowhere;
    touches.clear();
    events.clear();
    typed.clear();
    nextTyped.clear();
    lastUsed.reset();
    hasPad = isPadLost = hasPadSigns = false;
}

[[maybe_unused]] static const bool joined = World::Join(Phase::Input, &Input::NextFrame, -100);
