#pragma once
// Controls before a flat camera that drive one car directly, without the hub of the round's controls. Keys and a
// gamepad move them too.
#include "engine/input/Input.h"
#include "ui/TouchManager2D.h"

class CarScript;
class Rectangle;

// From its middle to the finger is where the car goes: up on the screen is north.
class SteeringWheel : public TouchRecivers2d
{
public:
    Ref<CarScript> car;

protected:
    virtual void Point(Vector2 way);
    void OnFrame() override;
    void Show(float heading);
    Ref<Object> wheelSprite; // turns with the finger; none: the control itself

private:
    void TouchMove(Vector2 pixels) override;
    void TouchMoveTo(Vector2 pixel) override;
    void PointToFinger();
    void Pedals();
};

// One with a knob and a button to either side. Let go, the car rolls straight on.
class SteeringWheelBeta : public SteeringWheel
{
    void TouchUp(Vector2 pixel, int fingerID) override;
    void ReciveClick(Component& sender) override { PressButton(sender, true); }
    void ReciveUpClick(Component& sender) override { PressButton(sender, false); }
    void OnFrame() override;
    void Sides();
    void Stick();
    void Point(Vector2 way) override;
    void LetGo();
    void PressButton(const Component& button, bool press);
    void PressToSide(bool toLeft, bool press);

    Ref<Rectangle> joystick; // the knob on it; may be missing
    float joystickRadius = 2.5f;
    Ref<Object> leftButton, rightButton;
    bool isStickHeld = false; // of the gamepad
};

// A pedal: gas, or the brake that then reverses.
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
    void LetGo();
    void Press(bool isHeld);
    bool IsOtherHeld() const { return anotherButon && anotherButon->touchID >= 0; } // then this one does nothing

    bool isAcceleration = true;
    Axis AxisName = Axis::Gas; // does the same
    Ref<SpeedButton> anotherButon;
    bool isAxisHeld = false;
};
