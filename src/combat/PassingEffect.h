#pragma once
#include "engine/core/Component.h"

// Destroys its object after a while. For effects that don't come from the pool.
class PassingEffect : public Component
{
public:
    float time = 1; // seconds

private:
    void OnStarted() override;
    Routine Pass();
};
