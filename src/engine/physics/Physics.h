#pragma once
// Queries to the physics world. They ignore triggers and use simulated poses, which in OnFrame can be up to one step
// ahead of what is drawn.
#include "engine/core/Layers.h"
#include "engine/maths/Maths.h"
#include <vector>

class Body;
class Collider;

struct RayHit
{
    float distance = 0;
    Vector3 position{0, 0, 0};
    Vector3 normal{0, 0, 0};
    Collider* collider = nullptr;
};

namespace Physics
{
inline constexpr Vector3 Gravity{0, -9.81f, 0};

// The ray ignores shapes that it starts in, and hits ground only from the front.
bool Ray(Vector3 from, Vector3 direction, float length, LayerMask layers, RayHit& nearest);
std::vector<Collider*> Sphere(Vector3 center, float radius, LayerMask layers); // oldest first

// Call this for a body that was placed in its resting position. It sleeps until something touches it.
void PutToSleep(const Body& body);

void NewWorld(); // call this before each round: in a used world, the same seed plays differently
}
