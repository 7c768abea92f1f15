#pragma once
#include "engine/core/Component.h"

class GroundMark;
class Model;
class Particles;

// Shows the temperature of a tank trailer: tiles on its top light up one by one from yellow to red, and the road below
// glows. When it is very hot, the tank itself turns red and steams. Reads the temperature, 0 to 1, from the property
// "_B" of the tank's material.
class TankHeat : public Component
{
public:
    Ref<Model> tank;
    std::vector<Ref<Object>> tiles; // from rear to front
    Ref<Particles> steam;
    Ref<GroundMark> glow;

private:
    void OnStarted() override;
    void OnFrame() override;
    void Show(float heat);
    float shown = 0;
};
