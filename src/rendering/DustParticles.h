#pragma once
#include "engine/core/Component.h"

class Particles;
class WheelPower;

// The dust behind a wheel while it rolls over dusty ground; any car has it.
class DustParticles : public Component
{
public:
    Ref<WheelPower> wheel;

private:
    void OnStarted() override;
    void OnFrame() override;
    Ref<Particles> particles;
};
