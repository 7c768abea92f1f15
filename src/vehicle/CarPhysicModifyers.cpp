#include "vehicle/CarPhysicModifyers.h"

#include "app/Constants.h"
#include "combat/DamagerRootNode.h"
#include "engine/core/Clock.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "vehicle/CarRayControll.h"

void CarPhysicModifyers::OnStarted()
{
    car = Owner().Root().Get<CarRayControll>();
    if (!car)
        Owner().Destroy(*this);
}

void CarPhysicModifyers::OnStep()
{
    if (car->GetRootNode()->IsDead())
        return;
    const Constants& constants = Constants::instance();
    if (isAirControl && !car->CheckWheelGround())
        AirControl();
    if (isRollToWheels)
        ToWheelRoll();
    if (isLandingFix && constants.isWheelLandingFix && !car->IsAllWheelGround())
    {
        if (car->CheckWheelGround())
            car->cachedRigidBody()->Add(-Up * (constants.spoilerPower * Clock::Step), Push::Velocity);
        LevelForLanding();
    }
}

void CarPhysicModifyers::AirControl()
{
    const Constants& constants = Constants::instance();
    Body& body = *car->cachedRigidBody();
    if (body.Velocity().y < 0)
        body.Add(-Up * (constants.quickSpeedDown * Clock::Step), Push::Velocity);
    if (constants.isEnableAirControl && car->isAirRotationEnabled)
        body.AddTurn(Up * (GetAirControlValue(*car) * constants.airControlPower * Clock::Step), Push::Velocity);
}

float CarPhysicModifyers::GetAirControlValue(const CarRayControll& car)
{
    const float most = Constants::instance().airControlAngle;
    const Vector3 wanted = Turn(car.targetAngle(), Up) * Forward;
    return Clamp(SignedAngle(car.Owner().Forward(), wanted, Up), -most, most) / most;
}

void CarPhysicModifyers::ToWheelRoll()
{
    if (car->timeSinceLastTerrainHit >= 0.1f)
    {
        powerOfRollRelative = 0;
        return;
    }
    car->timeSinceLastTerrainHit += Clock::Step;
    powerOfRollRelative = Clamp01(powerOfRollRelative + Clock::Step);
    if (car->CheckWheelGround())
        return;
    const Object& object = car->Owner();
    const float side = object.Right().y > 0 ? -1.f : 1.f;
    car->cachedRigidBody()->AddTurn(object.Forward() *
                                        (side * Constants::instance().rollPower * powerOfRollRelative * Clock::Step),
                                    Push::Velocity);
}

void CarPhysicModifyers::LevelForLanding()
{
    const Object& object = car->Owner();
    Body& body = *car->cachedRigidBody();
    const float falls = -body.Velocity().y;
    RayHit ground;
    if (falls <= 0 || !Physics::Ray(object.Position(), -Up, kMaxDist, LayersOf(Constants::LayerTerrain), ground))
        return;
    const float strength = (isUltraValue ? 4.f : 1.f) * Constants::instance().landingFixForce * Clock::Step *
                           (ground.distance / kMaxDist) * std::min(falls / kVerticalSpeedMax, 1.f);
    const float turn = strength * (1 - object.Up().y);
    const Vector3 own(object.Forward().y < 0 ? -turn : turn, 0, object.Right().y > 0 ? -turn : turn);
    body.AddTurn(object.Rotation() * own, Push::Velocity);
}

DESCRIBE(CarPhysicModifyers, Component, isLandingFix, isRollToWheels, isAirControl, isUltraValue, kMaxDist,
         kVerticalSpeedMax);
