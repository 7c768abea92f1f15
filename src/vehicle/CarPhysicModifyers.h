#pragma once
#include "engine/core/Component.h"

class CarRayControll;

// Helps a car in the air and at landing: it falls faster, turns where its driver looks, and comes down on its wheels.
class CarPhysicModifyers : public Component
{
public:
    bool isLandingFix = true, isRollToWheels = true, isAirControl = true;
    bool isUltraValue = false; // levels it four times as strongly
    float kMaxDist = 10;       // metres above the ground from which it is levelled most
    float kVerticalSpeedMax = 2;
    static float GetAirControlValue(const CarRayControll& car); // which way it shall turn, -1 to 1

private:
    void OnStarted() override;
    void OnStep() override;
    void AirControl();
    void ToWheelRoll();
    void LevelForLanding();
    Ref<CarRayControll> car;
    float powerOfRollRelative = 0; // 0 to 1, grows after each touch of the ground
};
