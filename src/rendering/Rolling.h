#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Body;

// The picture of a ball: it turns as far as its body has come, whose own turning is frozen. Stands in the ball's
// middle. One that flies up to the camera stays small.
class Rolling : public Component
{
public:
    Ref<Body> body;
    float radius = 1.5f; // metres

private:
    void OnEnabled() override;
    void OnFrame() override;
    Vector3 wasAt{0, 0, 0};
};
