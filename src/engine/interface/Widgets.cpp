#include "engine/interface/Widgets.h"
#include "engine/animation/Motion.h"
#include "engine/core/Clock.h"
#include "engine/core/Object.h"
#include "engine/input/Input.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/storage/Texts.h"

// --- button

namespace
{
constexpr float pressTime = 0.06f, releaseTime = 0.14f; // seconds, for going down and up
}

void Button::Tap()
{
    if (interactable)
        onTap.RaiseAfter([this] { tap.Run(); });
}

void Button::Show(bool isPressed)
{
    if (std::exchange(pressed, isPressed) != isPressed)
        since = 0;
}

// Changes when the letters on the button change, and when the button reappears. Digits are ignored, because numbers can
// change during a tap.
std::size_t Button::TapMeaning() const
{
    if (acceptsFastTaps)
        return 0;
    std::string words;
    for (const Text* text : Owner().GetAllBelow<Text>())
        std::ranges::copy_if(text->GetText(), std::back_inserter(words),
                             [](char c) { return c < 0 || std::isalpha(c); });
    return (std::hash<std::string>()(words) + 2 * times) | 1;
}

void Button::OnFrame()
{
    if (!pressed && depth == 0)
        return;
    since += Clock::UnscaledFrameTime();
    depth = pressed ? std::min(1.0f, since / pressTime) : 1 - CurveOf(Motion::Slide).At(since / releaseTime);
    if (!pressed && since >= releaseTime)
        depth = 0;
}

void Button::OnDisabled()
{
    pressed = false;
    depth = 0;
}

// --- toggle and slider

void Toggle::SetValue(bool on)
{
    if (value == on)
        return;
    value = on;
    onChanged.RaiseAfter([this] { changed.Run(double(value)); }, value);
}

void Toggle::OnTap(const Pointer&)
{
    if (!interactable || Clock::UnscaledNow() < tappedAt + Interface::DoubleClick) // a double click counts once
        return;
    tappedAt = Clock::UnscaledNow();
    SetValue(!value);
}

void Toggle::OnFrame()
{
    place = MoveTowards(place, value ? 1.0f : 0.0f, Clock::UnscaledFrameTime() / releaseTime);
}

void Slider::SetValue(float to)
{
    to = Clamp(whole ? std::round(to) : to, low, high);
    if (value == to)
        return;
    value = to;
    onChanged.RaiseAfter([this] { changed.Run(double(value)); }, value);
}

void Slider::Follow(const Pointer& pointer)
{
    const Rectangle& r = Rectangle::Of(Owner());
    const float half = Knob / 2 * r.Pixels().width / std::max(1.0f, r.Width()); // keeps the knob inside
    if (interactable && r.Pixels().width > 2 * half)
        SetShare(Clamp01((r.ToFlat(pointer.position).x - r.Pixels().x - half) / (r.Pixels().width - 2 * half)));
}

// --- text input

namespace
{
bool BeginsLetter(char c)
{
    return (c & 0xC0) != 0x80;
}

size_t LetterCount(std::string_view text)
{
    return size_t(std::ranges::count_if(text, BeginsLetter));
}

std::string TakeLast(std::string& text)
{
    size_t at = text.size();
    while (at > 0 && !BeginsLetter(text[--at]))
        ;
    std::string last = text.substr(at);
    text.resize(at);
    return last;
}

// All characters that can be entered with a gamepad, in a ring: capital letters, a space, small letters, digits.
std::vector<std::string_view> LetterRing()
{
    const std::string_view all = Texts::Get("ID_ui_letters", "ui");
    std::vector<std::string_view> ring;
    for (size_t from = 0, to; from < all.size(); from = to)
    {
        to = size_t(std::find_if(all.begin() + long(from) + 1, all.end(), BeginsLetter) - all.begin());
        ring.push_back(all.substr(from, to - from));
    }
    return ring;
}
}

void TextInput::OnStarted()
{
    if (!shown)
        shown = Owner().GetBelow<Text>();
    if (shown && text.empty())
        text = shown->GetText();
    Show();
}

void TextInput::SetText(std::string_view words)
{
    std::string next(words);
    while (LetterCount(next) > size_t(std::max(0, longest)))
        TakeLast(next);
    if (next == text)
        return;
    text = next;
    onChanged.RaiseAfter([this, next] { changed.Run(next); }, next); // a copy, because handlers can change the text
    Show();
}

void TextInput::StartTyping()
{
    if (typing && !IsTyping())
        typing->StopTyping();
    typing = this;
    since = 0;
    isOld = false;
    Pushed(); // ignores the direction that is already held
    Show();
}

void TextInput::StartReplacing()
{
    StartTyping();
    isOld = true;
    Show();
}

void TextInput::StopTyping()
{
    if (!IsTyping())
        return;
    typing = nullptr;
    isOld = false;
    Show();
    onDone.RaiseAfter([this] { done.Run(text); }, text);
}

void TextInput::OnFrame()
{
    if (!IsTyping())
        return;
    since += Clock::UnscaledFrameTime();
    const bool isErased = Erases(), isKept = isErased || Input::WentDown(Key::Right);
    const std::string typed = WithoutMissingLetters(Input::Typed());
    const bool isWritten = !typed.empty();
    std::string next = isOld && isWritten && !isKept ? "" : text;
    isOld = isOld && !isWritten && !isKept; // after a correction, typing continues at the end
    if (isErased)
        TakeLast(next);
    next += typed;
    if (const Vector2 way = Pushed(); way != Vector2(0))
        Turn(next, way);
    SetText(next);
    Show();
    if (!always && (PressKey.WentDown() || Input::WentDown(Key::Escape)))
        StopTyping();
}

// Returns true at once, then repeatedly while the key or direction is held.
static bool Repeats(float& left, bool isNew)
{
    constexpr float wait = 0.4f, step = 0.09f; // seconds
    left = isNew ? 0 : left - Clock::UnscaledFrameTime();
    if (left > 0)
        return false;
    left = isNew ? wait : step;
    return true;
}

bool TextInput::Erases()
{
    return Input::IsHeld(Key::Backspace) && Repeats(untilErased, Input::WentDown(Key::Backspace));
}

Vector2 TextInput::Pushed()
{
    const Vector2 stick = Input::Stick();
    Vector2 way{};
    const float rest = pushed == Vector2(0) ? 0.6f : 0.4f; // hysteresis, because hands aren't steady
    if (Length(stick) > rest)
        way = std::abs(stick.x) > std::abs(stick.y) ? Vector2(glm::sign(stick.x), 0) : Vector2(0, glm::sign(stick.y));
    return Repeats(untilNext, std::exchange(pushed, way) != way) ? way : Vector2(0);
}

void TextInput::Turn(std::string& words, Vector2 way)
{
    const std::vector<std::string_view> ring = LetterRing();
    isOld = false;
    const std::string last = way.x > 0 ? "" : TakeLast(words);
    if (way.x < 0)
        return;
    const bool beginsWord = words.empty() || words.ends_with(' ');
    const int count = int(ring.size()), blank = int(std::ranges::find(ring, " ") - ring.begin());
    const int first = beginsWord ? 0 : blank + 1, now = int(std::ranges::find(ring, last) - ring.begin());
    const auto turned = [&](int from) { return (from + (way.y > 0 ? 1 : count - 1)) % count; };
    int next = now == count ? first : turned(now);
    if (next == blank && beginsWord)
        next = turned(next);
    words += ring[std::size_t(next)];
}

void TextInput::Show()
{
    if (!shown)
        return;
    shown->tags = false;
    const bool isTurned = IsTyping() && Input::LastUsed() == Device::Gamepad;
    const bool isLeaving = isOld && !isTurned; // typing will replace the text; a gamepad edits it instead
    const std::string_view caret = IsTyping() && !isTurned && (isOld || std::fmod(since, 1.0f) < 0.5f) ? "|" : "";
    shown->icon = isTurned ? "turn" : "";
    shown->iconAfter = true;
    shown->faint = isLeaving;
    shown->SetText(isLeaving ? Join(caret, text) : Join(text, caret));
}

DESCRIBE(Button, Component, interactable, acceptsFastTaps, tap, Tap);
DESCRIBE(Toggle, Component, interactable, value, changed, SetValue);
DESCRIBE(Slider, Component, interactable, low, high, whole, value, changed, SetValue);
DESCRIBE(TextInput, Component, shown, longest, always, text, changed, done, SetText, StartTyping, StopTyping);
