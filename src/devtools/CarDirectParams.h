#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class CarScript;
class Slider;
class TestArea;
class Text;

// Sliders for how a car drives. They act when the panel closes; the steering angle then holds for every car of the
// game.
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
    Ref<Slider> acc, spd, handl, turnWheel; // 0 to 1 of their ranges
    Ref<CarScript> curCar;
};

class UI_CurParamShower : public Component // the same values, as the driven car has them now
{
private:
    void OnStarted() override;
    Routine Show();
    Ref<TestArea> controller;
};
