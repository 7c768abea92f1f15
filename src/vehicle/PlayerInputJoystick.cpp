#include "vehicle/PlayerInputJoystick.h"

#include "app/Constants.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarServices.h"
#include "vehicle/PlayerInputReciver.h"
#include "vehicle/SteeringWheelGamma.h"

using CarServices::ControlType;

static constexpr int prior = PlayerInputReciver::INPUT_PRIORITY_GAMEPAD;

static constexpr EitherKey Pair(int one, int other) // button numbers differ between gamepads
{
    return {Input::PadButton(one), Input::PadButton(other)};
}
static constexpr EitherKey Brake = Pair(14, 4), Mine = Pair(18, 2), Rocket = Pair(19, 3), Nitro = Pair(17, 1);

bool PlayerInputJoystick::StickSetsHeading()
{
    const ControlType scheme = CarServices::ControlScheme();
    return scheme != ControlType::arrows && scheme != ControlType::arrowsBig;
}

void PlayerInputJoystick::Read()
{
    if (!reciver)
        return;
    Stick();
    Pedals();
    Abilities();
    if (lastInputMem != Vector2(0) || Brake.IsHeld() || Gas.IsHeld())
        CarServices::DriveByKeys();
}

void PlayerInputJoystick::OnDisabled()
{
    if (reciver)
        reciver->DropPedals(prior);
}

void PlayerInputJoystick::Stick()
{
    const Vector2 stick = Input::Stick();
    StickSetsHeading() ? Point(stick) : Steer(stick.x);
}

// Steers relative to the car. The whole range of the stick is used at any speed.
void PlayerInputJoystick::Steer(float side)
{
    // Dead zone, because worn sticks don't return to the centre; exponent for fine control.
    constexpr float rest = 0.2f, fine = 1.5f;
    const float push = std::pow(Clamp01((std::abs(side) - rest) / (1 - rest)), fine);
    lastInputMem = {std::copysign(push, side), 0};
    const CarScript* const car = reciver->targetCar();
    if (push == 0 || !car)
        return;
    const float most = car->CheckWheelGround() ? car->turnWheelAngleMax() : Constants::instance().airControlAngle;
    reciver->SetTargetAngle(Repeat(car->currentRotation() + lastInputMem.x * most, 360), prior);
}

void PlayerInputJoystick::Point(Vector2 way)
{
    const Vector2 push = glm::dot(way, way) < 0.2f ? Vector2(0) : way * glm::abs(way);
    const float far = Length(push);
    if (far >= 0.1f)
        reciver->SetTargetAngle(SteeringWheelGamma::Vector2ToAngle(way), prior);
    if (CarServices::ControlScheme() == ControlType::stick && (far >= 0.1f || push != lastInputMem))
        reciver->SetAcceleration(far >= 0.1f ? std::min(far * far, 1.f) : 0, prior); // diagonals exceed 1
    lastInputMem = push;
}

void PlayerInputJoystick::Pedals()
{
    if (Brake.IsHeld())
        reciver->StartTormoz(prior);
    else if (Brake.WentUp())
        reciver->StopTormoz(prior);

    const bool isTriggerAnalogue = CarServices::ControlScheme() == ControlType::arrows;
    if (isTriggerAnalogue)
    {
        constexpr float rest = 0.1f, full = 0.95f; // worn triggers don't reach their ends, and fingers rest on them
        const float axis = Input::GetAxis(Axis::Gas);
        isLTInited |= axis != 0; // an untouched trigger reads as half pressed
        const float trigger = isLTInited ? Clamp01((axis * 0.5f + 0.5f - rest) / (full - rest)) : 0;
        if (trigger > 0)
            reciver->StopTormoz(prior);
        const bool wasPulled = std::exchange(isPulled, trigger > 0);
        if (isPulled || wasPulled) // a released trigger must not override the keyboard
            reciver->SetAcceleration(trigger * trigger, prior);
    }
    const EitherKey gas = isTriggerAnalogue ? EitherKey{Gas.one, Key::None} : Gas;
    if (gas.IsHeld())
    {
        reciver->SetAcceleration(1, prior);
        if (isTriggerAnalogue)
            reciver->StopTormoz(prior);
    }
    else if (gas.WentUp())
        reciver->SetAcceleration(0, prior);
}

void PlayerInputJoystick::Abilities()
{
    const EitherKey buttons[] = {Rocket, Mine, Nitro}; // indexed by slot
    for (int slot = 0; slot < 3; ++slot)
        if (buttons[slot].WentDown())
            CarServices::UseAbility(slot);
    if (Input::WentDown(PadStart) || Input::IsPadLost())
        CarServices::Pause();
}

DESCRIBE(PlayerInputJoystick, Component, reciver);
