#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class CarScript;
class Slider;
class TestArea;
class Text;

// Sliders for the driving parameters of a car. They are applied when the panel is closed. Note that the steering angle
// is changed for all cars.
class UI_CarDirectParams : public Component
{
public:
    void InitForCar(CarScript& car);
    void Close();
    void SpdUpdate(float value);
    void SpdAcc(float value);
    void HandlUpdate(float value);
    void TurnAngleUpdate(float value);

private:
    void OnDisabled() override;
    Vector2 spdRange{0}, accRange{0}, handlRange{0}, turnWheelRange{0};
    Ref<Text> accTxt, spdTxt, hndlTxt, turnTxt;
    Ref<Slider> acc, spd, handl, turnWheel; // 0 to 1, mapped to the ranges above
    Ref<CarScript> curCar;
};

// Shows the current parameters of the driven car.
class UI_CurParamShower : public Component
{
private:
    void OnStarted() override;
    Routine Show();
    Ref<TestArea> controller;
};
