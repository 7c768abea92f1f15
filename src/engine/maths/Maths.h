#pragma once
// Conventions: x is right, y up, z forward. In the world, one unit is a metre. Angles are in degrees.
// Yaw 0 looks along +z, yaw 90 along +x (clockwise from above). A positive turn about x tips the nose down.
// So the world is left-handed.
#include <cmath>
#define GLM_FORCE_INLINE // otherwise each matrix product takes several function calls
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Quaternion = glm::quat; // constructor order: w, x, y, z
using Matrix4 = glm::mat4;

struct Color
{
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Color&) const = default;
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    static Color Hex(unsigned rgb, float a = 1); // 0xFF8C1A
};

struct Rect // x and y are the lower left corner
{
    float x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Rect&) const = default;
    Vector2 Middle() const { return {x + width / 2, y + height / 2}; }
    float Radius() const { return (width < height ? width : height) / 2; }
    float Right() const { return x + width; }
    float Top() const { return y + height; }
    bool Contains(Vector2 p) const { return p.x >= x && p.y >= y && p.x < Right() && p.y < Top(); }
    bool Overlaps(const Rect& r) const { return r.x < Right() && r.y < Top() && x < r.Right() && y < r.Top(); }
};

inline constexpr float Pi = 3.14159265f;
inline constexpr float ToRadians = Pi / 180;
inline constexpr float ToDegrees = 180 / Pi;
inline constexpr Vector3 Up{0, 1, 0}, Right{1, 0, 0}, Forward{0, 0, 1};
inline constexpr Quaternion NoTurn{1, 0, 0, 0};

// --- numbers
inline float Clamp(float value, float low, float high)
{
    return value < low ? low : value > high ? high : value;
}
inline float Clamp01(float value)
{
    return Clamp(value, 0, 1);
}
template <class T>
T LerpUnclamped(const T& a, const T& b, float t)
{
    return a + (b - a) * t;
}
template <class T>
T Lerp(const T& a, const T& b, float t) // clamps t, so that a slow frame never overshoots
{
    return LerpUnclamped(a, b, Clamp01(t));
}
Color Lerp(const Color& a, const Color& b, float t);
float InverseLerp(float a, float b, float value); // 0 to 1; 0 if a equals b
float MoveTowards(float current, float target, float step);
float Repeat(float value, float length); // wraps into 0 to `length`, also for negative values
inline int Truncate(float value)
{
    return int(value);
}
int RoundHalfEven(float value); // 0.5 -> 0, 1.5 -> 2, 2.5 -> 2

// --- angles in degrees
float DeltaAngle(float from, float to); // the short way, -180 to 180
float LerpAngle(float from, float to, float t);
float AngleBetween(Vector3 a, Vector3 b); // 0 to 180; 0 if one has no length
float AngleBetween(Vector2 a, Vector2 b);
float SignedAngle(Vector3 from, Vector3 to, Vector3 axis); // clockwise about the axis is positive, as for yaw
float Heading(Vector3 direction);                          // yaw of a direction, 0 to 360

// --- rotations
Quaternion Turn(float degrees, Vector3 axis);
Quaternion FromEuler(Vector3 pitchYawRoll); // x pitch, y yaw, z roll; applies roll first and yaw last
inline Quaternion FromEuler(float pitch, float yaw, float roll)
{
    return FromEuler({pitch, yaw, roll});
}
Vector3 ToEuler(const Quaternion& q); // each 0 to 360; the inverse of FromEuler
float ToYaw(const Quaternion& q);     // y of ToEuler, but faster
Quaternion LookAlong(Vector3 forward, Vector3 up = Up);
Quaternion Blend(const Quaternion& a, const Quaternion& b, float t); // takes the shorter way; clamps t
inline Quaternion Inverse(const Quaternion& q)
{
    return glm::conjugate(q);
}

// --- vectors
inline float Length(Vector3 v)
{
    return glm::length(v);
}
inline float Length(Vector2 v)
{
    return glm::length(v);
}
inline float LengthSquared(Vector3 v)
{
    return glm::dot(v, v);
}
inline float Distance(Vector3 a, Vector3 b)
{
    return glm::length(a - b);
}
inline float Dot(Vector3 a, Vector3 b)
{
    return glm::dot(a, b);
}
inline Vector3 Cross(Vector3 a, Vector3 b)
{
    return glm::cross(a, b);
}
Vector3 Normalized(Vector3 v); // zero stays zero
Vector2 Normalized(Vector2 v);
inline Vector3 Flat(Vector3 v)
{
    return {v.x, 0, v.z};
}
