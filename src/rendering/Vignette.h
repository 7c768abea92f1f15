#pragma once
#include "engine/core/Component.h"

class DarkEdge;

class Vignette : public Component
{
public:
    float VignettePower = 0.5f; // 0 to 6

private:
    void OnFrame() override;
    void OnDisabled() override;
    Ref<DarkEdge> edge;
};

// Strengthens the vignette for a moment when the player's car is damaged, depending on the damage. Needs a Vignette on
// the same object.
class HurtVignette : public Component
{
public:
    float strongest = 2.4f; // power when the car loses half of its health or more at once
    float steady = 0.35f;   // seconds before it fades; avoids flickering under continuous fire
    float fade = 0.7f;      // seconds
    float calm = 0;         // lowest power, even without damage

private:
    void OnFrame() override;
    float health = -1, power = 0, rest = 0;
};
