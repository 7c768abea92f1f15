#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class CarRayControll;

// Three further aids for cars that need them: light ones that pitch over, tall ones that lie down.
class AirControll : public Component
{
public:
    bool balanceSysttem = false;   // the wheels' own push against pitching
    bool centerMassSystem = false; // a low centre of mass for a car on its side
    float centerMassDelta = 1;
    bool airControllSystem = false; // steadies a long flight
    float airControllSystemPower = 0;
    float airControllSystemTime = 2; // seconds until it has its full strength

private:
    void OnStarted() override;
    void OnFrame() override; // J throws it up, to see how it comes down
    void OnStep() override;
    void Steady();
    Ref<CarRayControll> car;
    Vector3 startCenterOfMass{0};
    float timerAirControll = 0; // seconds in the air
};
