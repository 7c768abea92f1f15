#include "older/SteeringWheelBeta.h"

#include "app/Constants.h"
#include "engine/interface/Rectangle.h"
#include "vehicle/CarScript.h"
#include "vehicle/SteeringWheelGamma.h"

// ----------------------------------------------------------------------------------------------------- steering wheels
void SteeringWheel::TouchMove(Vector2 pixels)
{
    TouchRecivers2d::TouchMove(pixels);
    PointToFinger();
}

void SteeringWheel::TouchMoveTo(Vector2 pixel)
{
    TouchRecivers2d::TouchMoveTo(pixel);
    PointToFinger();
}

void SteeringWheel::PointToFinger()
{
    if (const Vector2 way = currentPoint - Vector2(Owner().Position()); car && way != Vector2(0))
        Point(way);
}

void SteeringWheel::Point(Vector2 way)
{
    const float heading = SteeringWheelGamma::Vector2ToAngle(way);
    car->SetTargetAngle(heading);
    Show(heading);
}

void SteeringWheel::Show(float heading)
{
    (wheelSprite ? *wheelSprite : Owner()).SetLocalRotation(Turn(-heading, Forward));
}

void SteeringWheel::OnFrame()
{
    if (car)
        Pedals();
}

void SteeringWheel::Pedals()
{
    if (UpKey.WentDown())
        car->SetAcceleration(true, false);
    else if (UpKey.WentUp())
        car->SetAcceleration(false, false);
    else if (DownKey.IsHeld())
        car->SetAcceleration(true, true);
    else if (DownKey.WentUp())
        car->SetAcceleration(false, false);
}

void SteeringWheelBeta::TouchUp(Vector2 pixel, int fingerID)
{
    TouchRecivers2d::TouchUp(pixel, fingerID);
    Release();
    if (car)
        car->SetAcceleration(false, false);
}

void SteeringWheelBeta::Point(Vector2 way)
{
    SteeringWheel::Point(way);
    if (!joystick)
        return;
    if (const Object* parent = Owner().Parent())
        way /= parent->LocalScale().x;
    joystick->SetAnchoredPosition(way * std::min(1.f, joystickRadius / Length(way)));
}

void SteeringWheelBeta::Release()
{
    if (car)
        car->SetTargetAngle(car->currentRotation());
    if (joystick)
        joystick->SetAnchoredPosition({0, 0});
}

void SteeringWheelBeta::PressToSide(bool toLeft, bool press)
{
    if (!car)
        return;
    const float heading = car->currentRotation(), step = Constants::instance().KeyboardControlRotation;
    if (press)
        car->SetTargetAngle(heading + (toLeft ? -step : step));
    Show(heading);
}

void SteeringWheelBeta::PressButton(const Component& button, bool press)
{
    const bool isLeft = leftButton == &button.Owner();
    if (isLeft || rightButton == &button.Owner())
        PressToSide(isLeft, press);
}

void SteeringWheelBeta::OnFrame()
{
    SteeringWheel::OnFrame();
    if (!car)
        return;
    Sides();
    Stick();
}

void SteeringWheelBeta::Sides()
{
    if (RightKey.IsHeld() || LeftKey.IsHeld())
        PressToSide(!RightKey.IsHeld(), true);
    else if (RightKey.WentUp() || LeftKey.WentUp())
        PressToSide(LeftKey.WentUp(), false);
}

// The stick of a gamepad acts like a finger on the wheel.
void SteeringWheelBeta::Stick()
{
    constexpr float deadZone = 0.4f;
    const Vector2 stick = Input::Stick();
    const bool wasHeld = std::exchange(isStickHeld, Length(stick) > deadZone);
    if (isStickHeld)
        Point(stick * joystickRadius);
    else if (wasHeld)
        Release();
}

// -------------------------------------------------------------------------------------------------------------- pedals
void SpeedButton::Press(bool isHeld)
{
    if (car)
        car->SetAcceleration(isHeld, isHeld && !isAcceleration);
}

bool SpeedButton::TouchDown(Vector2 pixel, int fingerID)
{
    if (!TouchRecivers2d::TouchDown(pixel, fingerID))
        return false;
    Owner().SetLocalScale(Vector3(0.9f));
    return true;
}

void SpeedButton::TouchMove(Vector2 pixels)
{
    if (IsOtherHeld())
        return;
    TouchRecivers2d::TouchMove(pixels);
    Press(true);
}

void SpeedButton::TouchMoveTo(Vector2 pixel)
{
    if (IsOtherHeld())
        return;
    TouchRecivers2d::TouchMoveTo(pixel);
    Press(true);
}

void SpeedButton::Release()
{
    Press(false);
    Owner().SetLocalScale(Vector3(1));
}

void SpeedButton::TouchUp(Vector2 pixel, int fingerID)
{
    Release();
    TouchRecivers2d::TouchUp(pixel, fingerID);
}

void SpeedButton::OnDisabled()
{
    if (touchID >= 0) // a hidden button gets no TouchUp
        Release();
    TouchRecivers2d::OnDisabled();
}

void SpeedButton::OnFrame()
{
    if (IsOtherHeld())
        return;
    const bool wasHeld = std::exchange(isAxisHeld, Input::GetAxis(AxisName) > 0);
    if (isAxisHeld || wasHeld)
        Press(isAxisHeld);
}

DESCRIBE(SteeringWheel, TouchRecivers2d, car, wheelSprite);
DESCRIBE(SteeringWheelBeta, SteeringWheel, joystick, joystickRadius, leftButton, rightButton);
DESCRIBE(SpeedButton, TouchRecivers2d, isAcceleration, AxisName, anotherButon);
