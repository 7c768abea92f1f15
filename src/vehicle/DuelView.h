#pragma once
#include "engine/core/Ref.h"
#include "engine/maths/Maths.h"

class Camera;
class CarScript;

// Keeps a duel in the picture. While a rival drives just beyond its edge, the camera flies higher and leans over to
// him, no more than it takes, and comes back once he is gone. In a hunt it leans towards the treasure instead.
class DuelView
{
public:
    // `middle` is what the camera would look at without him, from `height`.
    void Follow(const CarScript& me, const Camera& eye, Vector3 middle, float height, float highest);
    float rise = 0;  // metres further up
    Vector3 lean{0}; // metres, over the ground

private:
    Ref<CarScript> rival;
    float rising = 0; // metres a second
    Vector3 leaning{0};
};
