#include "vehicle/InputModule.h"

#include "vehicle/CarScript.h"

void InputModule::SetTargetAngle(float angle)
{
    targetCar->SetTargetAngle(angle);
}

void InputModule::SetInput(bool isAccel, bool isBack, float)
{
    if (isAccel == wasAcc && isBack == wasBack)
        return;
    wasAcc = isAccel;
    wasBack = isBack;
    targetCar->SetInput(isAccel, isBack, 1);
}

CarScript* InputModule::Car()
{
    return targetCar.Get();
}

DESCRIBE(InputModule, Component);
