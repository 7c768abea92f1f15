#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Body;

// Leans a car's body into its bends and back when it speeds up. Only seen: nothing below it collides.
class BodyRotationScript : public Component
{
public:
    static inline bool isEnable = true;
    Vector2 maxAngles{18, 8}; // roll and pitch, degrees
    void DropRoll();          // upright at once

private:
    void OnStarted() override;
    void OnStep() override;
    Ref<Body> body;
    bool wasEnabled = false;
    Vector3 wasVelocity{0};
};
