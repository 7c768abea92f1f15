#include "Person.h"

#include "engine/core/World.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "ui/KeyMenu.h"
#include <gtest/gtest.h>

static constexpr float Frame = 1.f / 60;

static bool IsAt(const Object& object, std::string_view path)
{
    return Join("/", object.Path()).ends_with(Join("/", path));
}

static Rectangle* Find(std::string_view path)
{
    for (Rectangle* rectangle : World::FindAll<Rectangle>())
        if (rectangle->IsShown() && IsAt(rectangle->Owner(), path))
            return rectangle;
    return nullptr;
}

std::string Person::Shown()
{
    std::string all;
    for (const Text* text : World::FindAll<Text>())
        if (const Rectangle* place = text->Owner().Get<Rectangle>();
            place && place->IsShown() && !text->GetText().empty())
            all += Join("  ", text->Owner().Path(), ": ", text->GetText(), "\n");
    return all.empty() ? "  no text at all\n" : all;
}

void Person::Wait(float seconds)
{
    for (int frames = std::max(1, int(std::lround(seconds / Frame))); frames > 0; --frames)
        World::RunFrame(Frame);
}

void Person::WaitUntil(std::string_view what, const std::function<bool()>& isTrue)
{
    for (float waited = 0; !isTrue(); waited += Frame)
    {
        if (waited > patience)
            FAIL() << "waited " << patience << " s until " << what << "; on the screen is\n" << Shown();
        Wait(Frame);
    }
}

bool Person::Sees(std::string_view path) const
{
    return Find(path);
}

void Person::WaitFor(std::string_view path)
{
    WaitUntil(Join(path, " is there"), [&] { return Sees(path); });
}

void Person::WaitUntilGone(std::string_view path)
{
    WaitUntil(Join(path, " is gone"), [&] { return !Sees(path); });
}

void Person::Tap(std::string_view path)
{
    Vector2 middle{};
    const auto canBeTouched = [&]
    {
        const Rectangle* target = Find(path);
        if (!target || Interface::IsBlocked())
            return false;
        const Vector2 before = std::exchange(middle, target->Middle());
        if (Length(middle - before) >= 1 || Interface::IsSecondClick(middle))
            return false;
        const Object* hit = Interface::ObjectAt(middle);
        if (hit && hit->IsBelow(target->Owner()))
            return true;
        if (const Button* button = target->Owner().Get<Button>())
            KeyMenu::BringIntoView(*button); // it may be further down in a list
        return false;
    };
    WaitUntil(Join(path, " can be touched"), canBeTouched);
    tapped = middle;
    Drag(middle, middle, 0.1f);
}

void Person::DoubleTap(std::string_view path)
{
    Tap(path);
    Wait(0.1f);
    Drag(tapped, tapped, 0.1f);
}

std::string Person::Read(std::string_view path)
{
    WaitFor(path);
    const Text* text = Find(path)->Owner().GetBelow<Text>();
    if (!text)
        ADD_FAILURE() << path << " has no text";
    return text ? text->GetText() : "";
}

void Person::PutFinger(int finger, std::string_view path)
{
    WaitFor(path);
    Input::TouchDown(finger, Find(path)->Middle());
    Wait(Frame);
}

void Person::LiftFinger(int finger)
{
    Input::TouchUp(finger);
    Wait(Frame);
}

int Person::ReadAmount(std::string_view path)
{
    std::string text = Read(path);
    std::erase_if(text, [](char c) { return c == ' ' || c == '+'; });
    return std::atoi(text.c_str());
}

void Person::Press(Key key)
{
    Hold(key, Frame);
}

void Person::Hold(Key key, float seconds)
{
    Input::SetKey(key, true);
    Wait(seconds);
    Input::SetKey(key, false);
    Wait(Frame);
}

void Person::Drag(Vector2 from, Vector2 to, float seconds)
{
    constexpr int finger = 0;
    Input::TouchDown(finger, from);
    Wait(Frame);
    for (float done = Frame; done < seconds; done += Frame)
    {
        Input::TouchMove(finger, Lerp(from, to, done / seconds));
        Wait(Frame);
    }
    Input::TouchMove(finger, to);
    Input::TouchUp(finger);
    Wait(2 * Frame);
}
