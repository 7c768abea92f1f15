#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Text;

// Gas alone never frees a car whose nose is in a wall, and with automatic gas nobody thinks of the brake: it lights up.
class BrakeHint : public Component
{
public:
    bool IsShown() const { return word->IsSwitchedOn(); }

private:
    void OnStarted() override;
    void OnFrame() override;
    Ref<Object> word; // a ring alone is not seen on sand
    Ref<Text> key;
    float stood = 0; // seconds at full gas
    Color usual;
};
