#include "rendering/Rolling.h"

#include "engine/drawing/Camera.h"
#include "engine/physics/Body.h"

void Rolling::OnEnabled()
{
    wasAt = Owner().Position();
}

void Rolling::OnFrame()
{
    // Metres to the camera. Below this distance the ball shrinks, so that it doesn't cover the field.
    constexpr float close = 11;
    const Vector3 at = Owner().Position(), way{at.x - wasAt.x, 0, at.z - wasAt.z};
    if (const Camera* camera = Camera::First())
        Owner().SetLocalScale(Vector3(Clamp(Distance(camera->Owner().Position(), at) / close, 0.1f, 1)));
    wasAt = at;
    constexpr float farthest = 5; // metres per frame; a longer way is a teleport
    const float length = Length(way);
    if (length < 0.001f || length > farthest || (body && body->IsKinematic())) // carried on a car's roof
        return;
    Owner().SetRotation(Turn(length / radius * ToDegrees, Cross(Up, way) / length) * Owner().Rotation());
}

DESCRIBE(Rolling, Component, body, radius);
