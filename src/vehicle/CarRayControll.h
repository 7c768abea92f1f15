#pragma once
#include "vehicle/CarScript.h"

// Car with four wheels that find the ground by ray casts. All cars use this class.
class CarRayControll : public CarScript
{
public:
    float wheelForce = 0; // m/s², from each driven wheel
    void SetForceToZero() { wheelForce = 0; }
    float balanceSystem = 0;                                 // strength of AirControll::balanceSysttem
    bool isWheelsBackAngle() const { return isBackApply(); } // braking or reversing: only the rear wheels steer
    bool GetEffect() override;
    bool isStartEffect() const override;

    // --- garage
    float ShopForce = 5;
    void FlPower(); // pushes down the left side, so that the car rocks

private:
    void OnStarted() override;
    void ApplyMotor() override;
    void RotateWheels(bool onGround) override;
    void DetachWheels() override;
    void AttachWheels() override;
    void DetachWheel(WheelPower& wheel) override;
    void AttachWheel(WheelPower& wheel) override;

    std::vector<Ref<Collider>> capsuleCollider; // hull and gears; off while the car is a wreck
};
