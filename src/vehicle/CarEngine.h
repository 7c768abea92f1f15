#pragma once
#include "engine/core/Component.h"

class CarScript;

// Converts gas and brake into a torque that changes gradually: 1 is full gas, -1 brakes or reverses.
class CarEngine : public Component
{
public:
    static constexpr float kDEAD_ACC = 0.01f; // with a smaller torque, the car neither accelerates nor brakes
    bool isPressGas = false, isPressBack = false;
    float accelerationRatio = 1; // pedal position: 1 is full gas, but AI_Tutorial uses up to 2 to catch up
    float engineTorque = 0;
    float engineTorqueAcc = 5; // change per second
    bool isBackRiding = false; // the car moves backwards

    float acceleration() const { return accelerationRatio * engineTorque; }
    bool isOnAcceleration() const { return engineTorque > kDEAD_ACC; }
    bool isOnBreak() const { return engineTorque < -kDEAD_ACC; }
    bool isNoEngineUse() const { return !isOnAcceleration() && !isOnBreak(); }

private:
    void OnCreated() override;
    void OnFrame() override;
    Ref<CarScript> car;
};
