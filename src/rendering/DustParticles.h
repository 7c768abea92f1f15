#pragma once
#include "engine/core/Component.h"

class Particles;
class WheelPower;

// Shows dust or spray behind a wheel on certain surfaces, with a burst when the car lands there. The rear wheels of all
// cars have several, for different surfaces.
class DustParticles : public Component
{
public:
    Ref<WheelPower> wheel;
    std::vector<std::string> grounds{"DustTerrain"}; // surface tags

private:
    void OnStarted() override;
    void OnFrame() override;
    void Land();
    bool Touches() const;
    std::vector<Ref<Particles>> particles;
};
