#include "vehicle/SteeringWheelGamma.h"

float SteeringWheelGamma::Vector2ToAngle(Vector2 v)
{
    const float angle = AngleBetween(Vector2(0, 1), v);
    return AngleBetween(Vector2(1, 0), v) > 90 ? -angle : angle;
}
