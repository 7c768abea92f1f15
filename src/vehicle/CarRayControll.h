#pragma once
#include "vehicle/CarScript.h"

// Car with four wheels that find the ground by ray casts. All cars use this class.
class CarRayControll : public CarScript
{
public:
    float wheelForce = 0; // m/s², from each driven wheel
    void SetForceToZero() { wheelForce = 0; }
    float balanceSystem = 0;                                 // how strongly the wheels level the car in the air
    bool isWheelsBackAngle() const { return isBackApply(); } // the rear wheels steer while braking or reversing
    bool GetEffect() override;
    bool isStartEffect() const override;

    // --- garage
    float ShopForce = 5;
    void FlPower(); // makes the car bounce

private:
    void OnStarted() override;
    void ApplyMotor() override;
    void RotateWheels(bool onGround) override;
    void DetachWheels() override;
    void AttachWheels() override;
    void DetachWheel(WheelPower& wheel) override;
    void AttachWheel(WheelPower& wheel) override;

    std::vector<Ref<Collider>> capsuleCollider; // hull; off while the car is a wreck
};
