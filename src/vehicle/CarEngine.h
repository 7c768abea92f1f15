#pragma once
#include "engine/core/Component.h"

class CarScript;

// Turns gas and brake into a torque that rises and falls over a moment: -1 brakes or reverses, 1 is full gas.
class CarEngine : public Component
{
public:
    static constexpr float kDEAD_ACC = 0.01f; // torques below it count as none
    bool isPressGas = false, isPressBack = false;
    float accelerationRatio = 1; // how far the pedal is down
    float engineTorque = 0;
    float engineTorqueAcc = 5; // a second
    bool isBackRiding = false; // the car rolls backwards

    float acceleration() const { return accelerationRatio * engineTorque; }
    bool isOnAcceleration() const { return engineTorque > kDEAD_ACC; }
    bool isOnBreak() const { return engineTorque < -kDEAD_ACC; }
    bool isNoEngineUse() const { return !isOnAcceleration() && !isOnBreak(); }

private:
    void OnCreated() override;
    void OnFrame() override;
    Ref<CarScript> car;
};
