#include "engine/interface/Widgets.h"
#include "engine/animation/Motion.h"
#include "engine/core/Clock.h"
#include "engine/core/Object.h"
#include "engine/input/Input.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"

// --- button

namespace
{
constexpr float pressTime = 0.06f, releaseTime = 0.14f; // seconds, down and up again
}

void Button::Tap()
{
    if (interactable)
        onTap.RaiseAfter([this] { tap.Run(); });
}

void Button::OnPress(const Pointer&)
{
    if (interactable)
        pressed = true, since = 0;
}

void Button::OnRelease(const Pointer&)
{
    if (std::exchange(pressed, false))
        since = 0;
}

// Its words, without numbers: those may count.
std::size_t Button::Says() const
{
    if (hurries)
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
    if (interactable)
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
    const float half = Knob / 2 * r.Pixels().width / std::max(1.0f, r.Width()); // its middle stays inside
    if (interactable && r.Pixels().width > 2 * half)
        SetShare(Clamp01((r.ToFlat(pointer.position).x - r.Pixels().x - half) / (r.Pixels().width - 2 * half)));
}

// --- text input

namespace
{
size_t LetterCount(std::string_view text)
{
    return size_t(std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xC0) != 0x80; }));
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
        do
            next.pop_back();
        while (!next.empty() && (next.back() & 0xC0) == 0x80);
    if (next == text)
        return;
    text = next;
    onChanged.RaiseAfter([this, next] { changed.Run(next); }, next); // a handler may write it anew
    Show();
}

void TextInput::StartTyping()
{
    if (typing && !IsTyping())
        typing->StopTyping();
    typing = this;
    since = 0;
    isOld = false;
    Show();
}

void TextInput::TypeAnew()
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
    const bool isErased = Input::WentDown(Key::Backspace), isWritten = isErased || !Input::Typed().empty();
    std::string next = isOld && isWritten ? "" : text;
    isOld = isOld && !isWritten;
    if (isErased && !next.empty())
        do
            next.pop_back();
        while (!next.empty() && (next.back() & 0xC0) == 0x80);
    next += Input::Typed();
    SetText(next);
    Show();
    if (Input::WentDown(Key::Enter) || Input::WentDown(Key::Escape))
        StopTyping();
}

void TextInput::Show()
{
    if (!shown)
        return;
    shown->tags = false;
    const std::string_view caret = IsTyping() && (isOld || std::fmod(since, 1.0f) < 0.5f) ? "|" : "";
    shown->faint = isOld;
    shown->SetText(isOld ? Join(caret, text) : Join(text, caret));
}

DESCRIBE(Button, Component, interactable, hurries, tap, Tap);
DESCRIBE(Toggle, Component, interactable, value, changed, SetValue);
DESCRIBE(Slider, Component, interactable, low, high, whole, value, changed, SetValue);
DESCRIBE(TextInput, Component, shown, longest, text, changed, done, SetText, StartTyping, StopTyping);
