#pragma once
#include "engine/core/Component.h"
#include "engine/interface/Pointer.h"

class PlayerInputReciver;
class Rectangle;

// The steering wheel or stick under the player's thumb. From its middle to the finger is where the car goes: up on the
// screen is north. The wheel always gives full gas, the stick as much as it is pushed.
class SteeringWheelGamma : public Component, public PointerReceiver
{
public:
    Ref<PlayerInputReciver> reciver; // none: the one of the round
    Ref<Rectangle> wheelSprite;      // turns with the finger; only of a wheel
    Ref<Rectangle> joystick;         // the knob; only of a stick
    PlayerInputReciver* Reciver() const;
    bool isTouchWheel = false; // a finger is on it
    float magnitud = 0;        // how far from the middle, 0 to 1

    void TargetCarReborn(); // shows the car's heading, and holds it for a moment
    void LockRotation();
    static float Vector2ToAngle(Vector2 v); // up 0, right 90, left -90
    // A button beside it: the longer it is held, the further. How far the car turns its wheels: force, 0 to 1.
    void PressToSide(bool toLeft, bool press, float force);
    float arrowRotateAngle = 0; // where the buttons lead, degrees
    void Read();                // in each frame: of several fingers the last comer steers

private:
    bool WantsDrags() const override { return true; }
    void OnRelease(const Pointer& pointer) override;
    void OnFrame() override;
    void Touch(Vector2 pixel);
    void Show(float angle);
    float shownAngle = 0;
    float keyTimer = 0;          // degrees that a held button has won
    float lookRotationTimer = 0; // seconds that a touch cannot turn the wheel
};
