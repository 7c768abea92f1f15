#include "vehicle/PlayerInputReciver.h"

#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/interface/Text.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarServices.h"
#include "vehicle/PlayerInputBoolControll.h"
#include "vehicle/PlayerInputJoystick.h"
#include "vehicle/SteeringWheelGamma.h"
#include "vehicle/WheelPower.h"

void PlayerInputReciver::InputPack::Write(float newValue, int prior)
{
    if (time == Clock::UnscaledNow() && prior < proirity)
        return;
    time = Clock::UnscaledNow();
    value = newValue;
    proirity = prior;
}

void PlayerInputReciver::OnCreated()
{
    instance = this;
}

bool PlayerInputReciver::IsUseAutomove() const
{
    return !isThrottlePaused && (RoundView::Now().HasAutoThrottle() || CarServices::IsControlAutomove());
}

void PlayerInputReciver::PauseThrottle(bool isPaused)
{
    isThrottlePaused = isPaused;
    SetAcceleration(0, -1);
}

CarScript* PlayerInputReciver::targetCar() const
{
    return CarServices::ControlledCar();
}

void PlayerInputReciver::SetTargetAngle(float newAngle, int prior)
{
    if (prior == INPUT_PRIORITY_TOUCH)
    {
        if (CarServices::ControlScheme() == CarServices::ControlType::stick)
            lastInputAngleJoystick = newAngle;
        if (onControlTouch)
            onControlTouch();
    }
    targetAngle.Write(newAngle, prior);
}

void PlayerInputReciver::SetAcceleration(float newAcc, int prior)
{
    if (prior >= maxAccelerationPtior)
        maxAccelerationPtior = newAcc != 0 ? prior : -1;
    acceleration.Write(newAcc, prior);
}

void PlayerInputReciver::StartTormoz(int prior)
{
    if (backPressMaxPrior >= prior)
        return;
    backPressMaxPrior = prior;
    CarServices::ShowBrake(true);
}

void PlayerInputReciver::StopTormoz(int prior)
{
    if (prior < backPressMaxPrior)
        return;
    backPressMaxPrior = -1;
    CarServices::ShowBrake(false);
}

bool PlayerInputReciver::IsPointed() const
{
    return targetAngle.proirity == INPUT_PRIORITY_GAMEPAD && PlayerInputJoystick::StickSetsHeading();
}

void PlayerInputReciver::DropHold(int prior)
{
    if (const CarScript* car = targetCar())
        SetTargetAngle(car->currentRotation(), prior);
}

void PlayerInputReciver::DropPedals(int prior)
{
    SetAcceleration(0, prior);
    StopTormoz(prior);
}

void PlayerInputReciver::CheckCarRespawn(const CarScript& car, int prior)
{
    if (instance && instance->targetCar() == &car)
        instance->DropHold(prior);
}

template <class T>
static void Each(void (T::*acts)())
{
    for (T* one : World::FindAll<T>())
        if (one->IsRunning())
            (one->*acts)();
}

// Runs before the physics, so that the car reacts in the same frame. At 12 FPS, a delay of one frame can mean hitting a
// wall.
void PlayerInputReciver::SteerAll()
{
    Each(&SteeringWheelGamma::Read);
    Each(&PlayerInputBoolControll::Read);
    Each(&PlayerInputJoystick::Read);
    Each(&PlayerInputReciver::PassOn);
    Each(&WheelPower::Steer);
}
const bool PlayerInputReciver::joined = World::Join(Phase::Input, &PlayerInputReciver::SteerAll, 10); // after touches

void PlayerInputReciver::PassOn()
{
    CarScript* const car = targetCar();
    if (!car || car->myAi) // a bot drives, for example after the finish
        return;
    const bool brakes = isBackPressed();
    const float gas = IsUseAutomove() || (acceleration.value == 0 && brakes) ? 1 : acceleration.value;
    if (gas != car->accelerationValue() || brakes != car->isBackPressed())
        car->SetAcceleration(gas != 0, brakes, std::abs(gas));
    if (const float heading = wallAssist.CorrectHeading(*car, targetAngle.value, IsSteered() && !brakes);
        heading != car->targetAngle())
    {
        car->SetTargetAngle(heading);
        car->isAirRotationEnabled = targetAngle.proirity > INPUT_PRIORITY_CAR;
    }
    if (maxAccelerationPtior != INPUT_PRIORITY_TOUCH) // a finger that rests on the controls still steers
        SetTargetAngle(car->currentRotation(), INPUT_PRIORITY_CAR);
}

void PlayerInputReciver::Autopilot()
{
    const bool isDriven = CarServices::SwitchAutopilot(*this);
    SetOn(!isDriven);
    if (aiText)
        aiText->SetText(isDriven ? "Autopilot ON" : "Autopilot OFF");
}

DESCRIBE(PlayerInputReciver, Component, aiText, Autopilot, StartTormoz, StopTormoz);
