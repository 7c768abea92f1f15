#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Text;

// Lights up the brake button while the car accelerates but doesn't move, for example against a wall. Reversing frees
// it.
class BrakeHint : public Component
{
public:
    bool IsShown() const { return word->IsSwitchedOn(); }

private:
    void OnStarted() override;
    void OnFrame() override;
    Ref<Object> word; // label above the button
    Ref<Text> key;
    float stood = 0; // seconds that the car has been stuck while accelerating; set back after each animation
    Color usual;
};
