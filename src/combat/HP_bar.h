#pragma once
#include "engine/core/Component.h"

class Shape;

// The health below a driver's name. What the last hits took stays to be seen for a moment.
class HP_bar : public Component
{
public:
    void SetHP(float share);
    bool IsFresh() const { return stepTime > 0; } // it has just changed

    Ref<Shape> left, lost;

private:
    void OnFrame() override;
    float hp = 1, washp = 1; // now, and before the last hits
    float stepTime = 0;      // seconds until what was lost goes
};
