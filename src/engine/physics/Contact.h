#pragma once
// Arguments of the contact and trigger callbacks. The components of both sides are called, each from its own point of
// view. Contacts are reported to the object of the body, or of the collider if it is static. Trigger events are
// reported to the object of the collider and to that of its body. The arguments are valid during the callback, even if
// the callback destroys objects.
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
    Vector3 normal{0, 0, 0}; // from the other object towards this one
    float impulse = 0;       // N s
};

struct Contact // one per pair of bodies, or body and static collider, however many colliders touch
{
    Object& other;                        // the object of the other body, or of the collider if it has no body
    Body* body;                           // the other body; null if static
    Vector3 velocity;                     // m/s, of the other object relative to this one, before the impact
    std::span<const ContactPoint> points; // strongest impulse first; empty when a contact ends
};

struct Trigger // one per pair of colliders, at least one of which belongs to a body
{
    Collider* own;
    Collider* other;
    Body* body; // the other collider's body, or null
};
