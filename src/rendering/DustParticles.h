#pragma once
#include "engine/core/Component.h"

class Particles;
class WheelPower;

// The dust or spray behind a wheel while it rolls over such ground, and its burst when the car lands there. Any car has
// it.
class DustParticles : public Component
{
public:
    Ref<WheelPower> wheel;
    std::vector<std::string> grounds{"DustTerrain"}; // tags

private:
    void OnStarted() override;
    void OnFrame() override;
    void Land();
    bool Touches() const;
    std::vector<Ref<Particles>> particles;
};
