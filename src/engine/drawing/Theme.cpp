#include "Theme.h"

static constexpr Vector3 brightness{0.299f, 0.587f, 0.114f};

Vector3 Grading::Apply(Vector3 color) const
{
    color = (color - pivot) * contrast + pivot;
    color = LerpUnclamped(Vector3(Dot(color, brightness)), color, saturation);
    const float light = Clamp01(Dot(color, brightness));
    return glm::max(color * LerpUnclamped(Vector3(1), lights, light) + shadows * (1 - light), Vector3(0));
}

Vector3 Theme::ShadowTint() const
{
    constexpr float face = 0.6f; // assumed brightness of the ground
    const Vector3 shade = grading.Apply(sky * face);
    const Vector3 lit = grading.Apply((sky + sun * std::max(0.0f, toSun.y)) * face);
    return glm::min(shade / glm::max(lit, Vector3(0.01f)), Vector3(1));
}
