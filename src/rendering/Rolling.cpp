#include "rendering/Rolling.h"

#include "engine/drawing/Camera.h"

void Rolling::OnEnabled()
{
    wasAt = Owner().Position();
}

void Rolling::OnFrame()
{
    constexpr float close = 11; // metres to the camera, below which the ball shrinks
    const Vector3 at = Owner().Position(), way{at.x - wasAt.x, 0, at.z - wasAt.z};
    if (const Camera* camera = Camera::First())
        Owner().SetLocalScale(Vector3(Clamp(Distance(camera->Owner().Position(), at) / close, 0.1f, 1)));
    wasAt = at;
    constexpr float farthest = 5; // metres per frame; the ball was teleported if it moved further
    const float length = Length(way);
    if (length < 0.001f || length > farthest)
        return;
    Owner().SetRotation(Turn(length / radius * ToDegrees, Cross(Up, way) / length) * Owner().Rotation());
}

DESCRIBE(Rolling, Component, radius);
