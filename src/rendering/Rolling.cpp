#include "rendering/Rolling.h"

#include "engine/physics/Body.h"

void Rolling::OnEnabled()
{
    wasAt = Owner().Position();
}

void Rolling::OnFrame()
{
    const Vector3 at = Owner().Position(), way{at.x - wasAt.x, 0, at.z - wasAt.z};
    wasAt = at;
    constexpr float farthest = 5; // metres in a frame; beyond that it was put somewhere else
    const float length = Length(way);
    if (length < 0.001f || length > farthest || (body && body->IsKinematic())) // on somebody's roof
        return;
    Owner().SetRotation(Turn(length / radius * ToDegrees, Cross(Up, way) / length) * Owner().Rotation());
}

DESCRIBE(Rolling, Component, body, radius);
