#pragma once
// Controls for an orthographic camera that drive a car without PlayerInputReciver. Keys and gamepads work, too.
#include "engine/input/Input.h"
#include "older/TouchManager2D.h"

class CarScript;
class Rectangle;

// Steering wheel: the car drives in the direction from the wheel's centre to the finger. Up on the screen is north.
class SteeringWheel : public TouchRecivers2d
{
public:
    Ref<CarScript> car;

protected:
    virtual void Point(Vector2 way);
    void OnFrame() override;
    void Show(float heading);
    Ref<Object> wheelSprite; // turns with the finger; null: the control itself turns

private:
    void TouchMove(Vector2 pixels) override;
    void TouchMoveTo(Vector2 pixel) override;
    void PointToFinger();
    void Pedals();
};

// Steering wheel with a knob, and a button for each direction. When the wheel is released, the car rolls straight on.
class SteeringWheelBeta : public SteeringWheel
{
    void TouchUp(Vector2 pixel, int fingerID) override;
    void ReciveClick(Component& sender) override { PressButton(sender, true); }
    void ReciveUpClick(Component& sender) override { PressButton(sender, false); }
    void OnFrame() override;
    void Sides();
    void Stick();
    void Point(Vector2 way) override;
    void Release();
    void PressButton(const Component& button, bool press);
    void PressToSide(bool toLeft, bool press);

    Ref<Rectangle> joystick; // the knob; may be null
    float joystickRadius = 2.5f;
    Ref<Object> leftButton, rightButton;
    bool isStickHeld = false; // stick of the gamepad
};

// Pedal: throttle, or brake and reverse.
class SpeedButton : public TouchRecivers2d
{
public:
    Ref<CarScript> car;

private:
    bool TouchDown(Vector2 pixel, int fingerID) override;
    void TouchMove(Vector2 pixels) override;
    void TouchMoveTo(Vector2 pixel) override;
    void TouchUp(Vector2 pixel, int fingerID) override;
    void DoubleClick() override {}
    void OnDisabled() override;
    void OnFrame() override;
    void Release();
    void Press(bool isHeld);
    bool IsOtherHeld() const { return anotherButon && anotherButon->touchID >= 0; } // then this pedal does nothing

    bool isAcceleration = true;
    Axis AxisName = Axis::Gas; // input axis with the same effect
    Ref<SpeedButton> anotherButon;
    bool isAxisHeld = false;
};
