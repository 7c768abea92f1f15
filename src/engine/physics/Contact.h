#pragma once
// What the components of an object hear about touching others. Both partners hear the same thing from their own side.
// Valid inside the handler, whatever it destroys.
#include "engine/maths/Maths.h"
#include <span>

class Body;
class Collider;
class Object;

struct ContactPoint
{
    Collider* own = nullptr;
    Collider* other = nullptr;
    Vector3 position{0, 0, 0};
    Vector3 normal{0, 0, 0}; // from the other toward this object
    float impulse = 0;       // how hard this point was pushed, in N s
};

struct Contact // one for each pair of bodies, however many colliders touch
{
    Object& other;                        // the other body's object, or the collider's when it has no body
    Body* body;                           // the other body; none for what stands still
    Vector3 velocity;                     // other minus own, from before the hit
    std::span<const ContactPoint> points; // the one that took the hit first; none when a contact ends
};

struct Trigger // one for each pair of colliders
{
    Collider* own;
    Collider* other;
    Body* body; // the other collider's; none when it has none
};
