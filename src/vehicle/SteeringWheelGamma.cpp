#include "vehicle/SteeringWheelGamma.h"

#include "app/Constants.h"
#include "engine/core/Clock.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Rectangle.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarServices.h"
#include "vehicle/PlayerInputReciver.h"

static constexpr float KnobWay = 80; // maximum offset of the knob, reference units
static constexpr float turning = 8;  // how fast a released wheel follows the car, per second

float SteeringWheelGamma::Vector2ToAngle(Vector2 v)
{
    const float angle = AngleBetween(Vector2(0, 1), v);
    return AngleBetween(Vector2(1, 0), v) > 90 ? -angle : angle;
}

PlayerInputReciver* SteeringWheelGamma::Reciver() const
{
    return reciver ? reciver.Get() : PlayerInputReciver::instance.Get();
}

void SteeringWheelGamma::Read()
{
    if (const Pointer* const finger = Interface::LastPointerOn(Owner()))
        Touch(finger->position);
}

void SteeringWheelGamma::Touch(Vector2 pixel)
{
    PlayerInputReciver* const hub = Reciver();
    if (!hub)
        return;
    isTouchWheel = true;
    const Rectangle& face = *Owner().Get<Rectangle>();
    const Vector2 way = pixel - face.Middle();
    const float joystickRadius = 0.2f * face.Pixels().width * Owner().LocalScale().x; // smaller on tablets
    magnitud = std::min(Length(way), joystickRadius) / joystickRadius;
    const bool isLocked = lookRotationTimer > 0 && wheelSprite;
    const float angle = isLocked ? shownAngle : Vector2ToAngle(way);
    hub->SetTargetAngle(angle, PlayerInputReciver::INPUT_PRIORITY_TOUCH);
    hub->SetAcceleration(wheelSprite ? 1 : magnitud, PlayerInputReciver::INPUT_PRIORITY_TOUCH);
    Show(angle);
    CarServices::ShowSteering(true, angle, magnitud);
}

void SteeringWheelGamma::OnRelease(const Pointer&)
{
    isTouchWheel = false;
    if (joystick)
        joystick->SetAnchoredPosition({0, 0});
    if (PlayerInputReciver* const hub = Reciver())
    {
        hub->SetAcceleration(0, PlayerInputReciver::INPUT_PRIORITY_TOUCH);
        hub->DropHold(PlayerInputReciver::INPUT_PRIORITY_TOUCH);
    }
    CarServices::ShowSteering(false, shownAngle, 0);
}

void SteeringWheelGamma::Show(float angle)
{
    shownAngle = angle;
    if (wheelSprite)
        wheelSprite->Owner().SetLocalRotation(Turn(-angle, Forward));
    if (joystick)
        joystick->SetAnchoredPosition(Vector2(std::sin(angle * ToRadians), std::cos(angle * ToRadians)) *
                                      (magnitud * KnobWay));
}

void SteeringWheelGamma::TargetCarReborn()
{
    PlayerInputReciver* const hub = Reciver();
    CarScript* const car = hub ? hub->targetCar() : nullptr;
    if (!car || !wheelSprite)
        return;
    hub->DropHold(PlayerInputReciver::INPUT_PRIORITY_TOUCH);
    Show(car->currentRotation());
    LockRotation();
    car->SetTargetAngle(car->currentRotation());
}

void SteeringWheelGamma::LockRotation()
{
    constexpr float hold = 0.5f;
    lookRotationTimer = hold;
}

void SteeringWheelGamma::PressToSide(bool toLeft, bool press, float force)
{
    constexpr float speed = 20, most = 50; // degrees per second, degrees
    const PlayerInputReciver* const hub = Reciver();
    CarScript* const car = hub ? hub->targetCar() : nullptr;
    if (!car)
        return;
    keyTimer = std::min(keyTimer + Clock::FrameTime() * speed * Clock::Scale(), most);
    car->josticForce = force;
    const float step = Constants::instance().KeyboardControlRotation + keyTimer;
    if (press)
        arrowRotateAngle = std::fmod(arrowRotateAngle + (toLeft ? step : -step) + 360, 360.f);
}

void SteeringWheelGamma::OnFrame()
{
    if (lookRotationTimer > 0)
        lookRotationTimer -= Clock::FrameTime() * Clock::Scale();
    if (isTouchWheel || !wheelSprite)
        return;
    const PlayerInputReciver* const hub = Reciver(); // keys and bots turn the wheel, too
    if (const CarScript* car = hub ? hub->targetCar() : nullptr)
        Show(LerpAngle(shownAngle, car->currentRotation(), Clock::FrameTime() * turning));
}

DESCRIBE(SteeringWheelGamma, Component, reciver, wheelSprite, joystick, LockRotation);
