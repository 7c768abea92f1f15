#pragma once
#include "engine/core/Component.h"

class GroundMark;
class Model;
class Particles;

// A tank that shows its heat, without a number: a ladder of tiles on its back lights up from the tail, yellow to red,
// and the road below it glows; then the tank itself reddens and lets off steam. Reads the value "_B", 0 to 1, of the
// tank's own material.
class TankHeat : public Component
{
public:
    Ref<Model> tank;
    std::vector<Ref<Object>> tiles; // from the tail on
    Ref<Particles> steam;
    Ref<GroundMark> glow;

private:
    void OnStarted() override;
    void OnFrame() override;
    void Show(float heat);
    float shown = 0;
};
