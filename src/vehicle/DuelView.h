#pragma once
#include "engine/core/Ref.h"
#include "engine/maths/Maths.h"

class Camera;
class CarScript;

// Keeps a rival in view. While a rival is slightly off screen, the camera rises and moves towards them, just as far as
// necessary, and returns once they are gone. If the round leads the car to a target, as in treasure hunts and lessons,
// the camera moves towards the target instead.
class DuelView
{
public:
    // `middle` is the point that the camera would look at without a rival, from `height`.
    void Follow(const CarScript& me, const Camera& eye, Vector3 middle, float height, float highest);
    float rise = 0;  // metres added to the height
    Vector3 lean{0}; // horizontal offset in metres

private:
    Ref<CarScript> rival;
    float rising = 0; // m/s
    Vector3 leaning{0};
};
