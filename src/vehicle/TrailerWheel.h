#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Body;

// A wheel that only rolls: it carries what hangs behind a car and keeps it from sliding sideways.
class TrailerWheel : public Component
{
public:
    Ref<Object> visualModel; // turns with the way
    float spring = 40;       // m/s² for all of its way
    float damping = 5;       // m/s² for each m/s
    float grip = 6;          // m/s² for each m/s sideways

private:
    void OnStarted() override;
    void OnStep() override;
    void OnFrame() override;
    Ref<Body> body;
};
