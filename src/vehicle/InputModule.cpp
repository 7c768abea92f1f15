#include "vehicle/InputModule.h"

#include "vehicle/CarScript.h"

void InputModule::SetTargetAngle(float angle)
{
    targetCar->SetTargetAngle(angle);
}

void InputModule::SetInput(bool isAccel, bool isBack, float)
{
    SetAcceleration(isAccel, isBack);
}

void InputModule::SetAcceleration(bool isAcc, bool isBack)
{
    if (isAcc == wasAcc && isBack == wasBack)
        return;
    wasAcc = isAcc;
    wasBack = isBack;
    targetCar->SetInput(isAcc, isBack, 1);
}

CarScript* InputModule::Car()
{
    return targetCar.Get();
}

DESCRIBE(InputModule, Component);
