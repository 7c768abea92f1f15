#pragma once

class CarScript;

// What the HUD knows the player's car by: the car itself, or online its InputModule. Steering and gas don't come this
// way: PlayerInputReciver gives them to the car.
class IControlReciver
{
public:
    virtual ~IControlReciver() = default;
    virtual void SetTargetAngle(float targetAngle) = 0; // world yaw, degrees
    virtual void SetInput(bool isAccel, bool isBack, float power) = 0;
    virtual void ChangTormoz(bool isHeld) = 0; // the brake
    virtual CarScript* Car() = 0;
};
