#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Body;

// Leans the car's body in bends and when accelerating. Purely visual: the object has no colliders.
class BodyRotationScript : public Component
{
public:
    static inline bool isEnable = true;
    Vector2 maxAngles{18, 8}; // roll and pitch, degrees
    void DropRoll();

private:
    void OnStarted() override;
    void OnStep() override;
    Ref<Body> body;
    bool wasEnabled = false;
    Vector3 wasVelocity{0};
};
