#pragma once
#include "engine/core/Component.h"

// Keeps something on the screen over a thing in the world: names and health over cars. It stays sharp at any distance.
class OverObject : public Component
{
public:
    Ref<Object> target; // none or hidden: this hides too
    float height = 2;   // metres above it
    float alpha = 1;    // while the camera sees the place

private:
    void OnEnabled() override { Show(0); } // it has no place yet
    void OnLateFrame() override;
    void Show(float share);
};
