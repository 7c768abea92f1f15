#pragma once
#include "vehicle/CarScript.h"

// The car on four wheels that feel the road by rays. Every car carries one.
class CarRayControll : public CarScript
{
public:
    float wheelForce = 0; // m/s² that each driven wheel pushes with
    void SetForceToZero() { wheelForce = 0; }
    float balanceSystem = 0;                                 // how strongly its wheels keep it level in the air
    bool isWheelsBackAngle() const { return isBackApply(); } // the rear wheels steer: it brakes or reverses
    bool GetEffect() override;
    bool isStartEffect() const override;

    // --- in the showroom
    float ShopForce = 5;
    void FlPower(); // bounces

private:
    void OnStarted() override;
    void ApplyMotor() override;
    void RotateWheels(bool onGround) override;
    void DetachWheels() override;
    void AttachWheels() override;
    void DetachWheel(WheelPower& wheel) override;
    void AttachWheel(WheelPower& wheel) override;

    std::vector<Ref<Collider>> capsuleCollider; // its hull; off while it is a wreck
};
