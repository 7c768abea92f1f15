#include "devtools/WheelManager.h"

#include "devtools/CarConfigPanel.h"
#include "devtools/TestArea.h"
#include "engine/physics/Body.h"
#include "vehicle/CarScript.h"
#include "vehicle/WheelPower.h"

void WheelManager::OnEnabled()
{
    const CarScript* car = controller->MyCar();
    if (!car)
        return;
    const WheelConstants& wheels = WheelConstants::instance();
    carMass = car->Owner().Get<Body>()->Mass();
    forward = wheels.ForwardBreak;
    side = wheels.MaxSidwey(0);
    Show(0, "Car mass: ", carMass, 50);
    Show(1, "Forward friction: ", forward, 50);
    Show(2, "Side friction: ", side, 100);
}

void WheelManager::Show(std::size_t row, const char* name, float& value, float step)
{
    paramSlots.at(row)->SetParam([&value, step] { value = std::max(step, value - step); },
                                 [&value, step] { value += step; }, [&value, name] { return Join(name, value); });
}

void WheelManager::Save()
{
    WheelConstants& wheels = WheelConstants::instance();
    const float atTopSpeed = wheels.MaxSidwey(1) / wheels.MaxSidwey(0);
    wheels.ForwardBreak = forward;
    wheels.maxSidweyCurve = Curve::Linear(0, side, 1, side * atTopSpeed);
    if (CarScript* car = controller->MyCar())
        car->Owner().Get<Body>()->SetMass(carMass);
    Owner().SetActive(false);
}

DESCRIBE(WheelManager, Component, controller, paramSlots, Save);
