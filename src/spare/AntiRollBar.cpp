#include "spare/AntiRollBar.h"

#include "app/Constants.h"
#include "engine/physics/Body.h"
#include "vehicle/WheelPower.h"

void AntiRollBar::OnStep()
{
    Body* const body = Owner().Get<Body>();
    if (!body || !left || !right)
        return;
    const float force = (left->SuspensionTravel() - right->SuspensionTravel()) * Constants::instance().WheelAntiRoll;
    const auto push = [&](const WheelPower& wheel, float up)
    {
        const Object& place = wheel.Owner();
        if (wheel.wasInGround)
            body->AddAt(place.Up() * up, place.Position(), Push::Force);
    };
    push(*left, -force);
    push(*right, force);
}

DESCRIBE(AntiRollBar, Component, left, right);
