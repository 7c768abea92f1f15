#pragma once

class CarScript;

// How the HUD accesses the player's car: the car itself, or InputModule in online rounds. Steering and gas don't use
// this interface, they go from PlayerInputReciver to the car.
class IControlReciver
{
public:
    virtual ~IControlReciver() = default;
    virtual void SetTargetAngle(float targetAngle) = 0; // world yaw, degrees
    virtual void SetInput(bool isAccel, bool isBack, float power) = 0;
    virtual void ChangTormoz(bool isHeld) = 0; // brake
    virtual CarScript* Car() = 0;
};
