#include "vehicle/PlayerInputReciver.h"

#include "app/Constants.h"
#include "engine/core/Clock.h"
#include "engine/interface/Text.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "round/RoundView.h"
#include "vehicle/CarNeighbours.h"
#include "vehicle/CarScript.h"
#include "vehicle/PlayerInputJoystick.h"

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

void PlayerInputReciver::OnStarted()
{
    if (IsUseAutomove())
        SetAcceleration(1, -1);
}

bool PlayerInputReciver::IsUseAutomove() const
{
    return RoundView::Now().GasByItself() || (!rests && CarNeighbours::IsControlAutomove());
}

void PlayerInputReciver::Rest(bool on)
{
    rests = on;
    SetAcceleration(0, -1);
}

CarScript* PlayerInputReciver::targetCar() const
{
    return CarNeighbours::ControlledCar();
}

void PlayerInputReciver::SetTargetAngle(float newAngle, int prior)
{
    if (prior == INPUT_PRIORITY_TOUCH)
    {
        if (CarNeighbours::ControlScheme() == CarNeighbours::ControlType::stick)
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
    acceleration.Write(targetCar() && IsUseAutomove() ? 1 : newAcc, prior);
}

void PlayerInputReciver::StartTormoz(int prior)
{
    if (backPressMaxPrior >= prior)
        return;
    backPressMaxPrior = prior;
    CarNeighbours::ShowBrake(true);
}

void PlayerInputReciver::StopTormoz(int prior)
{
    if (prior < backPressMaxPrior)
        return;
    backPressMaxPrior = -1;
    CarNeighbours::ShowBrake(false);
}

bool PlayerInputReciver::IsPointed() const
{
    return targetAngle.proirity == INPUT_PRIORITY_GAMEPAD && PlayerInputJoystick::PointsTheWay();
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

// Rocks and wrecks of a hunt bar the way as walls do. What a car breaks or pushes aside has a body, and bars nothing.
static bool MeetsWall(const CarScript& car, Vector3 way, RayHit& wall)
{
    constexpr float near = 4; // metres from the car's middle
    const Vector3 from = car.Owner().Position() + Up * 0.5f;
    return Physics::Ray(from, way, near, LayersOf(Constants::LayerWalls), wall) ||
           (Physics::Ray(from, way, near, LayersOf(Constants::LayerDefault), wall) && !wall.collider->GetBody());
}

// Wheels turn nobody who stands, and there he would stay.
static void TurnOnTheSpot(Body& car, float side)
{
    constexpr float slow = 4, turns = 1.6f; // m/s, radians a second
    const Vector3 spin = car.AngularVelocity();
    if (Length(car.Velocity()) < slow && spin.y * side < turns * std::abs(side))
        car.SetAngularVelocity({spin.x, side > 0 ? turns : -turns, spin.z});
}

// A wall turns the nose of whoever steers, to the side that he steers to: with straight wheels, tyres that grip well
// would hold it there. Who steers nowhere gets no help: it would win races.
static float AlongWall(const CarScript& car, float heading)
{
    constexpr float headOn = 0.25f, steers = 3; // share of its way; degrees
    const Vector3 nose = car.Owner().Forward(), way = Turn(heading, Up) * Forward;
    RayHit wall;
    if (!MeetsWall(car, nose, wall))
        return heading;
    const Vector3 out = Normalized(Flat(wall.normal)), along = way - out * std::min(0.f, Dot(way, out));
    const float now = car.currentRotation(), wish = DeltaAngle(now, heading);
    if (std::abs(wish) > steers && !car.isDestroyed)
        TurnOnTheSpot(*car.cachedRigidBody(), wish);
    const bool isOtherSide = std::abs(wish) > steers && wish * DeltaAngle(now, Heading(along)) < 0;
    if (isOtherSide)
        return Heading(-along);
    return Length(along) > headOn ? Heading(along) : heading;
}

// Who points behind the car turns by the shorter way, and where a wall bars that, by the other one.
float PlayerInputReciver::AroundWall(const CarScript& car)
{
    constexpr float behind = 120, sharp = 90; // degrees
    const float now = car.currentRotation(), way = DeltaAngle(now, targetAngle.value), side = way < 0 ? -1.f : 1.f;
    const Vector3 aside = Normalized(car.Owner().Forward() + car.Owner().Right() * side);
    RayHit wall;
    if (std::abs(way) < behind)
        barredSide = 0;
    else if (MeetsWall(car, aside, wall))
        barredSide = side;
    if (barredSide == side)
        return now - side * sharp;
    return IsSteered() && !isBackPressed() ? AlongWall(car, targetAngle.value) : targetAngle.value;
}

void PlayerInputReciver::OnLateFrame()
{
    CarScript* const car = targetCar();
    if (!car || car->myAi) // after the finish it drives by itself
        return;
    const bool brakes = isBackPressed();
    const float gas = acceleration.value == 0 && brakes ? 1 : acceleration.value;
    if (gas != car->accelerationValue() || brakes != car->isBackPressed())
        car->SetAcceleration(gas != 0, brakes, std::abs(gas));
    if (const float heading = AroundWall(*car); heading != car->targetAngle())
    {
        car->SetTargetAngle(heading);
        car->isAirRotationEnabled = targetAngle.proirity > INPUT_PRIORITY_CAR;
    }
    if (maxAccelerationPtior != INPUT_PRIORITY_TOUCH) // a thumb that rests still steers
        SetTargetAngle(car->currentRotation(), INPUT_PRIORITY_CAR);
}

void PlayerInputReciver::Autopilot()
{
    const bool isDriven = CarNeighbours::SwitchAutopilot(*this);
    SetOn(!isDriven);
    if (aiText)
        aiText->SetText(isDriven ? "Autopilot ON" : "Autopilot OFF");
}

DESCRIBE(PlayerInputReciver, Component, aiText, Autopilot, StartTormoz, StopTormoz);
