#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class GUIinGame2;
class Image;
class PlayerInputReciver;

// The steering wheel or stick under the player's thumb. From its middle to the finger is where the car goes: up on the
// screen is north.
class SteeringWheelGamma : public Component
{
public:
    Ref<PlayerInputReciver> reciver;
    PlayerInputReciver* Reciver() const;
    bool isTouchWheel = false; // a finger is on it
    static constexpr int prior() { return 3; }
    void TargetCarReborn(); // shows the car's heading, and holds it for a moment
    void LockRotation();
    static float Vector2ToAngle(Vector2 v); // up 0, right 90, left -90
};
