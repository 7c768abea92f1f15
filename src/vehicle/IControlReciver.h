#pragma once

class CarScript;

// What the player's controls steer: a car, or online the wrapper that also tells the others.
class IControlReciver
{
public:
    virtual ~IControlReciver() = default;
    virtual void SetTargetAngle(float targetAngle) = 0; // world yaw, degrees
    virtual void SetInput(bool isAccel, bool isBack, float power) = 0;
    virtual void ChangTormoz(bool isHeld) = 0; // the brake
    virtual CarScript* Car() = 0;
};
