#include "Pupil.h"

#include "app/Screens.h"
#include "engine/app/Screen.h"
#include "engine/core/World.h"
#include "engine/interface/Faces.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/Widgets.h"
#include "garage/boxes/UI_LootBoxWindowSoloCard.h"
#include "garage/BoxholdWindow.h"
#include "garage/lessons/ShopTutorial.h"
#include "garage/UI_SettingsPanel.h"
#include "hud/GUIinGame2.h"
#include "hud/RaceUsefulItem.h"
#include "tutorial/LessonScreen.h"
#include "tutorial/PauseTutorialSystem.h"
#include "ui/TutorialHand.h"
#include "vehicle/CarScript.h"
#include "vehicle/PlayerInputJoystick.h"
#include "vehicle/SteeringWheelGamma.h"
#include <gtest/gtest.h>

static constexpr int Thumb = 7;     // finger id, different from those of `person`
static constexpr float Look = 0.1f; // seconds

void Pupil::SetKey(Key key, bool down)
{
    if (down && key == heldKey) // pressing it again would restart the steering
        return;
    if (heldKey != Key::None)
        Input::SetKey(heldKey, false);
    heldKey = down ? key : Key::None;
    if (down)
        Input::SetKey(key, true);
}

void Pupil::ReleaseControls()
{
    SetKey(Key::None, false);
    Input::SetAxis(Axis::Horizontal, 0);
    Input::SetAxis(Axis::Vertical, 0);
    if (std::exchange(isFingerDown, false))
        Input::TouchUp(Thumb);
}

bool Pupil::WaitUntil(std::string_view what, float seconds, const std::function<bool()>& isTrue)
{
    const double end = Clock::UnscaledNow() + double(seconds);
    while (!isTrue())
    {
        if (Clock::UnscaledNow() > end)
        {
            ADD_FAILURE() << "waited " << seconds << " s until " << what << "; on the screen is\n" << Person::Shown();
            return false;
        }
        Act();
    }
    ReleaseControls();
    return true;
}

bool Pupil::Press(std::string_view path)
{
    if (!Interface::FindShown(path))
        return false;
    ReleaseControls();
    person.Tap(path);
    return true;
}

// Presses the highlighted (orange) button, if there is one.
bool Pupil::PressHighlighted()
{
    for (const ButtonFace* face : World::FindAll<ButtonFace>())
    {
        const Button* button = face->Owner().Get<Button>();
        const Rectangle* place = face->Owner().Get<Rectangle>();
        if (face->kind != ButtonKind::Primary || !button || !button->interactable || !place || !place->IsShown())
            continue;
        const Object* hit = Interface::ObjectAt(place->Middle());
        if (!hit || !hit->IsBelow(face->Owner()))
            continue;
        if (Screens::IsGarageShown() && face->Owner().Name() == "Play")
            continue; // the tutorials are completed
        ReleaseControls();
        if (onLook)
            onLook(Join("highlighted", ++looks, "-", face->Owner().Name()).c_str());
        if (hands == Hands::Fingers)
            person.Drag(place->Middle(), place->Middle(), 0.1f);
        else
            person.Press(hands == Hands::Keys ? Key::Enter : Input::PadButton(0));
        person.Wait(0.3f);
        return true;
    }
    return false;
}

void Pupil::Act()
{
    person.Wait(Look);
    if (Interface::IsBlocked())
        return;
    if (Press("Consent/Panel/Answers/Yes"))
        return;
    if (isClumsy && (Press("Confirm/Panel/Answers/No") || Press("Pause/Menu/Resume"))) // opened by mistake
        return;
    static constexpr const char* cards[] = {"Cards/Arrows", "Cards/Wheel", "Cards/Stick", "Cards/BigArrows"};
    if (Interface::FindShown(cards[0]))
    {
        ReleaseControls();
        person.Wait(0.5f);
        if (onLook)
            onLook("controls");
        if (hands == Hands::Fingers)
            person.Tap(cards[controlCard]);
        else
            person.Press(hands == Hands::Keys ? Key::Enter : Input::PadButton(0));
        return;
    }
    const bool isBeforeDriving = // a tap or the throttle continues
        !UI_LootBoxWindowSoloCard::isOnShowBox() && Interface::FindShown("TapToContinue");
    if (isBeforeDriving || Interface::FindShown("Tutorial_Race/Hint"))
    {
        ReleaseControls();
        if (hands == Hands::Fingers)
            person.Drag({300, 300}, {300, 300}, 0.1f);
        else
            person.Press(hands == Hands::Gamepad ? Input::PadButton(0) : isBeforeDriving ? Key::Up : Key::Enter);
        return;
    }
    if (const TutorialHand* hand = World::FindOne<TutorialHand>(); hand && hand->Target())
        return FollowHand(*hand->Target(), hand->IsHeld());
    if (UI_LootBoxWindowSoloCard::isOnShowBox())
    {
        ReleaseControls();
        if (onLook)
            onLook(Join("box", ++looks).c_str());
        person.Wait(0.4f);
        const Vector2 middle{float(Screen::width) / 2, float(Screen::height) * 0.4f};
        if (!PressHighlighted())
            person.Drag(middle, middle, 0.1f);
        return;
    }
    const PauseTutorialSystem* pause = World::FindOne<PauseTutorialSystem>();
    for (const char* dial : {"ButtonRocket", "ButtonMine", "ButtonNitro"})
        if (const Object* only = pause && pause->isOnPause() ? Interface::FindShown(dial) : nullptr)
            return FollowHand(*only, false);
    if (!(ShopTutorial::IsRunning() && ShopTutorial::IsPointing()) && PressHighlighted())
        return;
    const bool isAway = BoxholdUI::BoxholdWindow::GetStackLenght() > 0; // another screen is open
    if (isAway && ShopTutorial::IsRunning() && !ShopTutorial::LocksGarage())
        return person.Press(hands == Hands::Gamepad ? Input::PadButton(1) : Key::Escape);
    if (const Object* pointer = World::Find("Pointer"))
        return Steer(pointer->Yaw());
    if (const RaceUsefulItem* arrow = World::FindOne<RaceUsefulItem>(); arrow && Interface::FindShown("LeftBotPanel"))
        return Steer(arrow->Owner().Yaw());
    ReleaseControls();
}

static Key KeyFor(const Object& target, bool isPad)
{
    const std::string_view name = target.Name();
    if (name == "Left" || name == "Right")
        return isPad ? Key::None : name == "Left" ? Key::Left : Key::Right;
    if (name == "Brake")
        return isPad ? Input::PadButton(4) : Key::Down;
    if (name == "ButtonRocket" && isPad)
        return Input::PadButton(3);
    if (name == "ButtonMine" && isPad)
        return Input::PadButton(2);
    if (name == "ButtonNitro" && isPad)
        return Input::PadButton(1);
    return Key::None;
}

// Tries three keys and three taps before each correct input. Returns true if it did.
bool Pupil::Fumble(const Object& target)
{
    static constexpr Key keys[] = {Key::Right, Key::Left, Key::Escape, Key::Down, Key::Up, Key::Enter};
    if (!isClumsy || std::exchange(lastTarget, &target) == &target)
        return false;
    ReleaseControls();
    for (int i = 0; i < 3; ++i, ++fumbles)
    {
        person.Hold(keys[std::size_t(fumbles) % std::size(keys)], 0.3f);
        const Vector2 place{float(fumbles * 97 % 900) + 50, float(fumbles * 61 % 600) + 20}; // avoids the back button
        person.Drag(place, place, 0.1f);
    }
    return true;
}

void Pupil::FollowHand(const Object& target, bool isHeld)
{
    if (Fumble(target))
        return; // one of them may have been the correct one
    const bool isPad = hands == Hands::Gamepad;
    const Key press = target.Name() == "Boxhold" ? Key::Escape : Key::Enter; // the back button has its own key
    const Key key = hands == Hands::Fingers      ? Key::None
                    : ShopTutorial::IsPointing() ? (isPad ? Input::PadButton(0) : press)
                                                 : KeyFor(target, isPad);
    if (!isHeld)
    {
        ReleaseControls();
        const std::string path = target.Path(); // the object may be destroyed while onLook runs
        if (onLook)
            onLook(Join("press", ++looks, "-", target.Name()).c_str());
        if (key != Key::None)
            person.Press(key);
        else
            Press(path);
        return;
    }
    if (std::exchange(lookedAt, &target) != &target)
    {
        ReleaseControls();
        if (onLook)
            onLook(Join("hold", ++looks, "-", target.Name()).c_str());
    }
    if (isPad && (target.Name() == "Left" || target.Name() == "Right"))
        return Input::SetAxis(Axis::Horizontal, target.Name() == "Left" ? -1.f : 1.f);
    if (key != Key::None)
        return SetKey(key, true);
    const Vector2 place = target.Get<Rectangle>()->Middle();
    if (Length(std::exchange(lastPlace, place) - place) < 1 && !std::exchange(isFingerDown, true))
        Input::TouchDown(Thumb, place); // it has stopped moving
}

static void Put(bool& isDown, Vector2 place)
{
    if (std::exchange(isDown, true))
        Input::TouchMove(Thumb, place);
    else
        Input::TouchDown(Thumb, place);
}

void Pupil::Steer(float heading)
{
    using Type = UI_SettingsPanel::ControlType;
    float turn = DeltaAngle(GUIinGame2::instance->car()->currentRotation(), heading);
    // Following only the arrow would circle around a nearby target. Drive straight on for a while, then turn.
    constexpr int aside = 18, away = 30; // calls; half a turn takes fewer
    turning = std::abs(turn) > 50 || turning >= aside ? turning + 1 : 0;
    if (turning > away)
        turning = 0;
    if (turning >= aside)
        heading = GUIinGame2::instance->car()->currentRotation(), turn = 0;
    const Vector2 way{std::sin(heading * ToRadians), std::cos(heading * ToRadians)};
    const PauseTutorialSystem* const pause = World::FindOne<PauseTutorialSystem>();
    // A frozen tutorial always needs input.
    const bool isStraight = std::abs(turn) < 6 && !(pause && pause->isOnPause());
    if (hands == Hands::Gamepad)
    {
        const bool points = PlayerInputJoystick::StickSetsHeading();
        Input::SetAxis(Axis::Horizontal, points ? way.x : isStraight ? 0 : turn < 0 ? -1 : 1);
        Input::SetAxis(Axis::Vertical, points ? way.y : 0);
        return;
    }
    if (hands == Hands::Keys)
        return SetKey(turn < 0 ? Key::Left : Key::Right, !isStraight);
    const Object* corner = Interface::FindShown("LeftBotPanel/Brakes/Brake");
    const Vector2 place = corner ? corner->Get<Rectangle>()->Middle() : lastPlace;
    if (Length(std::exchange(lastPlace, place) - place) > 1 || place.x < 0)
        return ReleaseControls(); // the controls are still sliding in, or are off-screen
    const Type type = UI_SettingsPanel::controlType();
    if (type == Type::arrows || type == Type::arrowsBig)
    {
        const std::string side = Join(type == Type::arrows ? "LeftBotPanel/Arrows/" : "LeftBotPanel/ArrowsBig/",
                                      turn < 0 ? "Left" : "Right");
        const Object* pedal = Interface::FindShown(side);
        if (isStraight || !pedal)
            return ReleaseControls();
        return Put(isFingerDown, pedal->Get<Rectangle>()->Middle());
    }
    const Rectangle& wheel = Rectangle::Of(GUIinGame2::instance->steeringWheel->Owner());
    Put(isFingerDown, wheel.Middle() + way * wheel.Pixels().Radius() * 0.8f);
}
