#pragma once
#include "engine/core/Component.h"

class WheelPower;

// Holds two wheels of an axle together, so that the car leans less in bends: it lifts where the spring gives way, and
// pulls down on the other side. On the car's own object.
class AntiRollBar : public Component
{
public:
    Ref<WheelPower> left, right;

private:
    void OnStep() override;
};
