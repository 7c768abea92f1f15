#pragma once
#include "engine/core/Component.h"

// For effects that are made where they are needed: gone after a moment.
class PassingEffect : public Component
{
public:
    float time = 1; // seconds

private:
    void OnStarted() override;
    Routine Pass();
};
