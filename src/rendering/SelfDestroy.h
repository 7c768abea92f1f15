#pragma once
#include "engine/core/Component.h"

class SelfDestroy : public Component
{
public:
    float selfDestroyTime = 3; // seconds

private:
    void OnStarted() override { StartRoutine(Wait()); }
    Routine Wait();
};
