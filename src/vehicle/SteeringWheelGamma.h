#pragma once
#include "engine/core/Component.h"
#include "engine/interface/Pointer.h"

class PlayerInputReciver;
class Rectangle;

// Steering wheel or stick on the screen. The car drives in the direction from the centre of the wheel to the
// finger; up is forward (+z) in the level. The wheel always gives full gas, the stick in proportion to its deflection.
class SteeringWheelGamma : public Component, public PointerReceiver
{
public:
    Ref<PlayerInputReciver> reciver; // null: uses PlayerInputReciver::instance
    Ref<Rectangle> wheelSprite;      // turns with the finger; null for a stick
    Ref<Rectangle> joystick;         // knob; null for a wheel
    PlayerInputReciver* Reciver() const;
    bool isTouchWheel = false;
    float magnitud = 0; // distance of the finger from the centre, 0 to 1

    void TargetCarReborn(); // shows the car's heading and locks it for a moment
    void LockRotation();
    static float Vector2ToAngle(Vector2 v); // degrees: up 0, right 90, left -90
    // For buttons beside the wheel; not used. Changes arrowRotateAngle, more quickly the longer a button is held, but
    // doesn't steer the car. `force` limits the car's steering angle, 0 to 1.
    void PressToSide(bool toLeft, bool press, float force);
    float arrowRotateAngle = 0; // set by these buttons: degrees, counterclockwise
    void Read();                // called once per frame; the last finger counts

private:
    bool WantsDrags() const override { return true; }
    void OnRelease(const Pointer& pointer) override;
    void OnFrame() override;
    void Touch(Vector2 pixel);
    void Show(float angle);
    float shownAngle = 0;
    float keyTimer = 0;          // degrees added by holding a button
    float lookRotationTimer = 0; // seconds left in which touches don't turn the wheel
};
