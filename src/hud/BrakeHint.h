#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Text;

// Lights up the brake button while the car is stuck with its nose against a wall, because reversing frees it.
class BrakeHint : public Component
{
public:
    bool IsShown() const { return word->IsSwitchedOn(); }

private:
    void OnStarted() override;
    void OnFrame() override;
    Ref<Object> word; // label above the button, because the ring alone is hard to see on sand
    Ref<Text> key;
    float stood = 0; // seconds that the car has been stuck while accelerating
    Color usual;
};
