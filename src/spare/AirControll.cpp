#include "spare/AirControll.h"

#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "vehicle/CarRayControll.h"
#include "vehicle/WheelPower.h"

void AirControll::OnStarted()
{
    car = Owner().Get<CarRayControll>();
    startCenterOfMass = Owner().Get<Body>()->MassCenter();
}

void AirControll::OnFrame()
{
    if (!Input::WentDown(Key::J))
        return;
    constexpr float jump = 7, spin = 2; // m/s, rad/s about each axis
    const auto someWay = [] { return Dice::Float() * Dice::Float() > 0.5f ? -spin : spin; };
    Body& body = *car->cachedRigidBody();
    body.Add(Up * jump, Push::Velocity);
    body.SetAngularVelocity({someWay(), someWay(), someWay()});
}

void AirControll::OnStep()
{
    if (centerMassSystem && car->centerOfMass)
        car->centerOfMass->SetLocalPosition(startCenterOfMass - Up * (Owner().Up().y < 0.4f ? centerMassDelta : 0));
    if (balanceSysttem && !car->CheckWheelGround())
    {
        const float pitching = Dot(car->cachedRigidBody()->AngularVelocity(), Owner().Right());
        for (std::size_t wheel = 0; wheel < car->Wheels.size(); ++wheel)
            car->Wheels[wheel]->BlanceForce(pitching * car->balanceSystem * (wheel < 2 ? 1 : -1));
    }
    if (airControllSystem)
        Steady();
}

void AirControll::Steady()
{
    if (car->CheckWheelGround())
    {
        timerAirControll = 0;
        return;
    }
    timerAirControll += Clock::Step * Clock::Scale();
    const float upDot = Owner().Up().y, rightDot = Owner().Right().y, forwardDot = Owner().Forward().y;
    const Vector3 wanted = Vector3(forwardDot, 0, upDot < rightDot ? 1 - upDot : 0) *
                           (std::min(airControllSystemTime, timerAirControll) * airControllSystemPower);
    Body& body = *car->cachedRigidBody();
    body.SetAngularVelocity(Lerp(body.AngularVelocity(), wanted, Clock::Step));
}

DESCRIBE(AirControll, Component, balanceSysttem, centerMassSystem, centerMassDelta, airControllSystem,
         airControllSystemPower, airControllSystemTime);
