#include "engine/maths/Maths.h"

Color Color::Hex(unsigned rgb, float a)
{
    return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, a};
}

Color Lerp(const Color& a, const Color& b, float t)
{
    t = Clamp01(t);
    return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

float InverseLerp(float a, float b, float value)
{
    return a == b ? 0 : Clamp01((value - a) / (b - a));
}

float MoveTowards(float current, float target, float step)
{
    return std::abs(target - current) <= step ? target : current + std::copysign(step, target - current);
}

float Repeat(float value, float length)
{
    const float rest = value - std::floor(value / length) * length;
    return rest >= length ? 0 : rest; // a tiny negative value can round up to `length`
}

int RoundHalfEven(float value)
{
    return int(std::nearbyint(value));
}

float DeltaAngle(float from, float to)
{
    const float delta = Repeat(to - from, 360);
    return delta > 180 ? delta - 360 : delta;
}

float LerpAngle(float from, float to, float t)
{
    return from + DeltaAngle(from, to) * Clamp01(t);
}

float AngleBetween(Vector3 a, Vector3 b)
{
    const float lengths = std::sqrt(Dot(a, a) * Dot(b, b));
    return lengths < 1e-15f ? 0 : std::acos(Clamp(Dot(a, b) / lengths, -1, 1)) * ToDegrees;
}

float AngleBetween(Vector2 a, Vector2 b)
{
    return AngleBetween(Vector3(a, 0), Vector3(b, 0));
}

float SignedAngle(Vector3 from, Vector3 to, Vector3 axis)
{
    const float angle = AngleBetween(from, to);
    return Dot(axis, Cross(from, to)) < 0 ? -angle : angle;
}

float Heading(Vector3 direction)
{
    return Repeat(std::atan2(direction.x, direction.z) * ToDegrees, 360);
}

Quaternion Turn(float degrees, Vector3 axis)
{
    return glm::angleAxis(degrees * ToRadians, Normalized(axis));
}

Quaternion FromEuler(Vector3 e)
{
    return glm::angleAxis(e.y * ToRadians, Up) * glm::angleAxis(e.x * ToRadians, Right) *
           glm::angleAxis(e.z * ToRadians, Forward);
}

// The columns of `axes` are the rotated axes. If z points straight up or down, yaw and roll turn about the same axis.
static bool IsVertical(const glm::mat3& axes)
{
    return std::abs(axes[2].y) > 0.99999f;
}

static float YawOf(const glm::mat3& axes)
{
    const float yaw = IsVertical(axes) ? std::atan2(-axes[0].z, axes[0].x) : std::atan2(axes[2].x, axes[2].z);
    return Repeat(yaw * ToDegrees, 360);
}

float ToYaw(const Quaternion& q)
{
    return YawOf(glm::mat3_cast(q));
}

Vector3 ToEuler(const Quaternion& q)
{
    const glm::mat3 axes = glm::mat3_cast(q);
    const float pitch = std::asin(Clamp(-axes[2].y, -1, 1));
    const float roll = IsVertical(axes) ? 0 : std::atan2(axes[0].y, axes[1].y);
    return {Repeat(pitch * ToDegrees, 360), YawOf(axes), Repeat(roll * ToDegrees, 360)};
}

Quaternion LookAlong(Vector3 forward, Vector3 up)
{
    const Vector3 z = Normalized(forward);
    if (z == Vector3(0))
        return NoTurn;
    Vector3 x = Normalized(Cross(up, z));
    if (x == Vector3(0))
        x = Normalized(Cross(std::abs(z.y) > 0.9f ? Forward * -z.y : Up, z));
    return glm::normalize(glm::quat_cast(glm::mat3(x, Cross(z, x), z)));
}

Quaternion Blend(const Quaternion& a, const Quaternion& b, float t)
{
    t = Clamp01(t);
    const Quaternion near = glm::dot(a, b) < 0 ? -b : b;
    return glm::normalize(a * (1 - t) + near * t);
}

Vector3 Normalized(Vector3 v)
{
    const float length = Length(v);
    return length < 1e-10f ? Vector3(0) : v / length;
}

Vector2 Normalized(Vector2 v)
{
    const float length = Length(v);
    return length < 1e-10f ? Vector2(0) : v / length;
}
