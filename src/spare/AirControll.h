#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class CarRayControll;

// Optional aids for cars that tend to pitch over or to end up on their side. Only used in the test area.
class AirControll : public Component
{
public:
    bool balanceSysttem = false; // the wheels counteract pitching in the air
    // Lowers CarScript::centerOfMass while the car lies on its side or roof. The body follows at the next
    // SetCenterOfMass.
    bool centerMassSystem = false;
    float centerMassDelta = 1;      // metres
    bool airControllSystem = false; // stabilises the car during long jumps
    float airControllSystemPower = 0;
    float airControllSystemTime = 2; // seconds in the air until it reaches full strength

private:
    void OnStarted() override;
    void OnFrame() override; // the J key throws the car into the air, to test its landing
    void OnStep() override;
    void Steady();
    Ref<CarRayControll> car;
    Vector3 startCenterOfMass{0};
    float timerAirControll = 0; // seconds in the air
};
