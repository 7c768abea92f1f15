#pragma once
#include "engine/core/Component.h"

class WheelPower;

// Anti-roll bar: connects the wheels of an axle to reduce leaning in bends. It pushes up at the compressed spring and
// pulls down at the other. Add it to the car's root object.
class AntiRollBar : public Component
{
public:
    Ref<WheelPower> left, right;

private:
    void OnStep() override;
};
