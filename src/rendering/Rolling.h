#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

// Visible part of a ball. The physics body doesn't rotate, so this object rolls according to the distance that the body
// has moved. It shrinks near the camera, so that a flying ball doesn't cover the screen. Place it at the centre of the
// ball.
class Rolling : public Component
{
public:
    float radius = 1.5f; // metres

private:
    void OnEnabled() override;
    void OnFrame() override;
    Vector3 wasAt{0, 0, 0};
};
