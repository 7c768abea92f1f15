#pragma once
#include "engine/core/Component.h"

// Keeps an element of the interface above an object in the world, such as the name and health above a car. Its size on
// the screen is the same at any distance, so it stays sharp.
class OverObject : public Component
{
public:
    Ref<Object> target; // if null or inactive, the element is hidden
    float height = 2;   // metres above the target
    float alpha = 1;    // opacity while the target is in front of the camera

private:
    void OnEnabled() override { Show(0); } // hidden until it has a position
    void OnLateFrame() override;
    void Show(float share);
};
