#pragma once
#include "engine/core/Component.h"

class CarRayControll;

// Assists a car in the air and when landing: it falls faster, turns in the steering direction, and lands on its wheels.
class CarPhysicModifyers : public Component
{
public:
    bool isLandingFix = true, isRollToWheels = true, isAirControl = true;
    bool isUltraValue = false;   // levels the car four times as strongly
    float kMaxDist = 10;         // metres above the ground; levelling is strongest at this height, and off above it
    float kVerticalSpeedMax = 2; // m/s; levelling is weaker if the car falls more slowly
    static float GetAirControlValue(const CarRayControll& car); // turn towards the target heading, -1 to 1

private:
    void OnStarted() override;
    void OnStep() override;
    void AirControl();
    void ToWheelRoll();
    void LevelForLanding();
    Ref<CarRayControll> car;
    float powerOfRollRelative = 0; // 0 to 1, grows while the car's body touches the ground
};
