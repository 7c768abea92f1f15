#pragma once
#include "engine/core/Component.h"
#include "vehicle/IControlReciver.h"

// Represents the player's car in the HUD of an online round.
class InputModule : public Component, public IControlReciver
{
public:
    Ref<CarScript> targetCar;
    void SetTargetAngle(float angle) override;
    void SetInput(bool isAccel, bool isBack, float power) override;
    void SetAcceleration(bool isAcc, bool isBack); // full gas or no gas
    void ChangTormoz(bool) override {}
    CarScript* Car() override;

private:
    bool wasAcc = false, wasBack = false;
};
