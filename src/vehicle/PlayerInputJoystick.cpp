#include "vehicle/PlayerInputJoystick.h"

#include "app/Constants.h"
#include "vehicle/CarNeighbours.h"
#include "vehicle/CarScript.h"
#include "vehicle/PlayerInputReciver.h"
#include "vehicle/SteeringWheelGamma.h"

using CarNeighbours::ControlType;

static constexpr int prior = PlayerInputReciver::INPUT_PRIORITY_GAMEPAD;

static constexpr EitherKey Pair(int one, int other) // gamepads differ
{
    return {Input::PadButton(one), Input::PadButton(other)};
}
static constexpr EitherKey Brake = Pair(14, 4), Mine = Pair(18, 2), Rocket = Pair(19, 3), Nitro = Pair(17, 1);

bool PlayerInputJoystick::PointsTheWay()
{
    const ControlType scheme = CarNeighbours::ControlScheme();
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
        CarNeighbours::DriveByKeys();
}

void PlayerInputJoystick::OnDisabled()
{
    if (reciver)
        reciver->DropPedals(prior);
}

void PlayerInputJoystick::Stick()
{
    const Vector2 stick = Input::Stick();
    PointsTheWay() ? Point(stick) : Steer(stick.x);
}

// Left is the car's left, and all of the way counts at any speed.
void PlayerInputJoystick::Steer(float side)
{
    constexpr float rest = 0.2f, fine = 1.5f; // a worn stick doesn't come back to the middle; near it one steers finely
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
    if (CarNeighbours::ControlScheme() == ControlType::stick && (far >= 0.1f || push != lastInputMem))
        reciver->SetAcceleration(far >= 0.1f ? std::min(far * far, 1.f) : 0, prior); // corners are further
    lastInputMem = push;
}

void PlayerInputJoystick::Pedals()
{
    if (Brake.IsHeld())
        reciver->StartTormoz(prior);
    else if (Brake.WentUp())
        reciver->StopTormoz(prior);

    const bool isWayCounted = CarNeighbours::ControlScheme() == ControlType::arrows; // then the trigger is no button
    if (isWayCounted)
    {
        constexpr float rest = 0.1f, full = 0.95f; // worn ones don't go all the way, and a finger lies on them
        const float axis = Input::GetAxis(Axis::Gas);
        isLTInited |= axis != 0; // a trigger that nobody has touched yet reads half pressed
        const float trigger = isLTInited ? Clamp01((axis * 0.5f + 0.5f - rest) / (full - rest)) : 0;
        if (trigger > 0)
            reciver->StopTormoz(prior);
        const bool wasPulled = std::exchange(isPulled, trigger > 0);
        if (isPulled || wasPulled) // at rest it leaves the gas to the keyboard
            reciver->SetAcceleration(trigger * trigger, prior);
    }
    const EitherKey gas = isWayCounted ? EitherKey{Gas.one, Key::None} : Gas;
    if (gas.IsHeld())
    {
        reciver->SetAcceleration(1, prior);
        if (isWayCounted)
            reciver->StopTormoz(prior);
    }
    else if (gas.WentUp())
        reciver->SetAcceleration(0, prior);
}

void PlayerInputJoystick::Abilities()
{
    const EitherKey buttons[] = {Rocket, Mine, Nitro}; // by slot
    for (int slot = 0; slot < 3; ++slot)
        if (buttons[slot].WentDown())
            CarNeighbours::UseAbility(slot);
    if (Input::WentDown(PadStart) || Input::IsPadLost())
        CarNeighbours::Pause();
}

DESCRIBE(PlayerInputJoystick, Component, reciver);
