#include "devtools/CarDirectParams.h"

#include "app/Constants.h"
#include "app/TextTools.h"
#include "devtools/TestArea.h"
#include "engine/interface/Text.h"
#include "engine/interface/Widgets.h"
#include "vehicle/CarScript.h"

static float At(Vector2 range, float share)
{
    return range.x + (range.y - range.x) * share;
}

void UI_CarDirectParams::InitForCar(CarScript& car)
{
    curCar = car;
    const Vector3 values = car.GetCurretCarParams();
    const auto put = [](Slider& slider, Vector2 range, float value)
    { slider.SetValue((value - range.x) / (range.y - range.x)); };
    put(*spd, spdRange, values.x);
    put(*acc, accRange, values.y);
    put(*handl, handlRange, values.z);
    put(*turnWheel, turnWheelRange, Constants::instance().CarWheelMaxAngle);
    SpdUpdate(spd->Value()), SpdAcc(acc->Value()), HandlUpdate(handl->Value()), TurnAngleUpdate(turnWheel->Value());
    Owner().SetActive(true);
}

void UI_CarDirectParams::Close()
{
    Owner().SetActive(false);
}

void UI_CarDirectParams::OnDisabled()
{
    if (!curCar)
        return;
    curCar->DirectCarParamSet(At(spdRange, spd->Value()), At(accRange, acc->Value()), At(handlRange, handl->Value()));
    Constants::instance().CarWheelMaxAngle = At(turnWheelRange, turnWheel->Value());
    curCar = nullptr;
}

void UI_CarDirectParams::SpdUpdate(float value)
{
    spdTxt->SetText(WithDecimals(At(spdRange, value), 1));
}
void UI_CarDirectParams::SpdAcc(float value)
{
    accTxt->SetText(WithDecimals(At(accRange, value), 1));
}
void UI_CarDirectParams::HandlUpdate(float value)
{
    hndlTxt->SetText(WithDecimals(At(handlRange, value), 2));
}
void UI_CarDirectParams::TurnAngleUpdate(float value)
{
    turnTxt->SetText(WithDecimals(At(turnWheelRange, value), 2));
}

void UI_CurParamShower::OnStarted()
{
    StartRoutine(Show());
}

Routine UI_CurParamShower::Show()
{
    for (co_yield Seconds(1.5f);; co_yield Seconds(0.2f))
        if (const CarScript* car = controller->MyCar())
        {
            const Vector3 values = car->GetCurretCarParams();
            Owner().Get<Text>()->SetText(Join("Max Speed: ", WithDecimals(values.x, 1), "\nAcceleraton: ",
                                              WithDecimals(values.y, 1), "\nHandling: ", WithDecimals(values.z, 2)));
        }
}

DESCRIBE(UI_CarDirectParams, Component, spdRange, accRange, handlRange, turnWheelRange, accTxt, spdTxt, hndlTxt,
         turnTxt, acc, spd, handl, turnWheel, Close, SpdUpdate, SpdAcc, HandlUpdate, TurnAngleUpdate);
DESCRIBE(UI_CurParamShower, Component, controller);
