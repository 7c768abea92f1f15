#pragma once
// Questions to the physics world. They never meet triggers, and they see simulated places: in a frame callback up to
// one step ahead of the picture.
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

// Passes out of a shape that it starts in. Ground is met from its front only.
bool Ray(Vector3 from, Vector3 direction, float length, LayerMask layers, RayHit& nearest);
std::vector<Collider*> Sphere(Vector3 center, float radius, LayerMask layers); // oldest first

// For a body that was placed just where it comes to lie: it sleeps there until something touches it.
void LetLie(const Body& body);

void NewWorld(); // before each round: a used world would play the same seed differently
}
