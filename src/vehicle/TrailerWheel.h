#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Body;

// Wheel of a trailer, without drive. Carries the weight and prevents sideways sliding.
class TrailerWheel : public Component
{
public:
    Ref<Object> visualModel;
    float spring = 40; // m/s² when fully compressed
    float damping = 5; // m/s² per m/s
    float grip = 6;    // m/s² per m/s of sideways speed

private:
    void OnStarted() override;
    void OnStep() override;
    void OnFrame() override;
    Ref<Body> body;
};
