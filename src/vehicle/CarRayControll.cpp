#include "vehicle/CarRayControll.h"

#include "app/Constants.h"
#include "engine/physics/Collider.h"
#include "round/Driver.h"
#include "round/RoundView.h"
#include "vehicle/CarEngine.h"
#include "vehicle/CarServices.h"
#include "vehicle/WheelPower.h"

void CarRayControll::OnStarted()
{
    CarScript::OnStarted();
    SetCenterOfMass(false);
}

void CarRayControll::ApplyMotor()
{
    const float relativeAcceleration = Constants::instance().carSpeedCurve.At(1 - relativeSpeed());
    wheelForce = EnginePower() * accelerationValue() * relativeAcceleration;
}

void CarRayControll::RotateWheels(bool)
{
    const Constants& constants = Constants::instance();
    // Without the limit, a car far above its top speed would steer in the wrong direction.
    const float atSpeed = std::max(0.f, handling + (1 - handling) * (1 - relativeSpeed()));
    _turnWheelAngleMax = isDrift() ? constants.maxDriftWheellAngle : atSpeed * constants.CarWheelMaxAngle * josticForce;
}

bool CarRayControll::isStartEffect() const
{
    const RoundView& round = RoundView::Now();
    return round.IsRound() && !round.isTutorialRound() && CarScript::isStartEffect();
}

bool CarRayControll::GetEffect()
{
    if (isDestroyed || !isWheelHit())
        return false;
    const Driver* driver = GetDriver();
    if (RoundView::Now().IsRound() && !driver)
        return false;
    return isStartEffect() || (isDrift() && !isBackRiding() && !(driver && driver->isAI));
}

void CarRayControll::FlPower()
{
    Wheels[0]->ShopForce(ShopForce);
    Wheels[2]->ShopForce(ShopForce);
}

void CarRayControll::DetachWheels()
{
    for (const Ref<Collider>& collider : capsuleCollider)
        collider->SetOn(false);
    CarScript::DetachWheels();
}

void CarRayControll::AttachWheels()
{
    for (const Ref<Collider>& collider : capsuleCollider)
        collider->SetOn(true);
    CarScript::AttachWheels();
}

void CarRayControll::DetachWheel(WheelPower& wheel)
{
    if (!CarServices::HasAutonomousBot(*this))
        wheel.Detach();
}

void CarRayControll::AttachWheel(WheelPower& wheel)
{
    wheel.Attach();
}

DESCRIBE(CarRayControll, CarScript, capsuleCollider, balanceSystem, ShopForce);
