#pragma once
#include "engine/maths/Maths.h"

#include <cmath>

// 2D geometry with x to the right and y up. Angles are counter-clockwise, unlike the game's yaw.
namespace Vek::Vector2Extention
{
inline constexpr float Small = 1e-5f;

inline float Dot(Vector2 a, Vector2 b)
{
    return a.x * b.x + a.y * b.y;
}
inline float Cross(Vector2 a, Vector2 b)
{
    return a.x * b.y - a.y * b.x;
}
inline Vector2 Cross(float s, Vector2 a)
{
    return {-s * a.y, s * a.x};
}
inline Vector2 Cross(Vector2 a, float s)
{
    return {s * a.y, -s * a.x};
}
inline Vector2 Mul(Vector2 a, Vector2 b)
{
    return {a.x * b.x, a.y * b.y};
}
inline float LengthSquared(Vector2 v)
{
    return Dot(v, v);
}
inline float Length(Vector2 v)
{
    return std::sqrt(LengthSquared(v));
}
inline float NormalizeF(Vector2 v) // length, or 0 if it is too small to divide by
{
    const float length = Length(v);
    return length < Small ? 0 : length;
}
inline Vector2 Normalize(Vector2 v)
{
    const float length = NormalizeF(v);
    return length == 0 ? Vector2(0) : v / length;
}
inline bool IsZero(Vector2 v)
{
    return std::abs(v.x) + std::abs(v.y) < Small;
}
inline float DistanceSquared(Vector2 a, Vector2 b)
{
    return LengthSquared(a - b);
}
inline Vector2 Projection(Vector2 a, Vector2 b) // projects a onto b
{
    return Length(b) <= Small ? a : b * (Dot(a, b) / LengthSquared(b));
}
inline Vector2 RotateInRadians(Vector2 v, float radians)
{
    const float c = std::cos(radians), s = std::sin(radians);
    return {v.x * c - v.y * s, v.x * s + v.y * c};
}
inline Vector2 Rotate(Vector2 v, float degrees)
{
    return RotateInRadians(v, degrees * ToRadians);
}
inline float AngleInRadians(Vector2 v)
{
    return std::atan2(v.y, v.x);
}
inline float AngleInDegrees(Vector2 v)
{
    return AngleInRadians(v) * ToDegrees;
}
inline float SignAngleInRadians(Vector2 a, Vector2 b) // from a to b
{
    return std::atan2(Cross(a, b), Dot(a, b));
}
inline float Angle(Vector2 a, Vector2 b)
{
    return SignAngleInRadians(a, b);
}
inline float AngleInDegrees(Vector2 a, Vector2 b)
{
    return Angle(a, b) * ToDegrees;
}
}
