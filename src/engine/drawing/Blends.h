#pragma once
// Collects all effects that a camera shows into one mesh: dust, smoke, fire, sparks, tyre tracks, glows and blob
// shadows. Shapes on the ground are drawn first, in the order of the calls. Then come transparent models, and shapes in
// the air from far to near.
#include "engine/drawing/Frustum.h"
#include "engine/drawing/Gl.h"

struct Tint // premultiplied color: alpha 1 covers what is behind, alpha 0 adds light
{
    std::uint8_t parts[4];
    static Tint Cover(const Color& color) { return Of(color, color.a, color.a); }
    static Tint Light(const Color& color, float power) { return Of(color, power, 0); }
    static Tint Of(const Color& color, float power, float alpha);
};
inline constexpr Tint NoTint{{0, 0, 0, 0}};

struct Viewpoint // position and orientation of a camera
{
    Vector3 eye{0, 0, 0}, right = Right, up = Up, forward = Forward;
    Frustum frustum;
};

class Blends
{
public:
    void Start(const Viewpoint& viewpoint, Vector3 toSun = Up);
    const Viewpoint& From() const { return viewpoint; }

    // Shapes in the air. All of them face the camera.
    void Puff(Vector3 at, float radius, float turn, const Tint& lit, const Tint& shade); // smoke; turn in degrees
    void Chip(Vector3 at, float radius, float turn, const Tint& tint);                   // tumbling splinter
    void Halo(Vector3 at, float radius, const Tint& middle, float height = 0); // soft glow, `height` above the ground
    void Column(Vector3 foot, float radius, float height, const Tint& tint);   // light that fades upward
    void Streak(Vector3 from, Vector3 to, float width, const Tint& start, const Tint& end);
    void Spark(Vector3 tail, Vector3 head, float width, const Tint& tint); // tapered at both ends
    void Tongue(Vector3 foot, Vector3 tip, float width, const Tint& outside, const Tint& inside); // flame

    // Shapes on the ground. `right` and `forward` are as long as the radius.
    void Disc(Vector3 at, Vector3 right, Vector3 forward, const Tint& middle); // soft edge
    // `inner`: fraction of the radius. `sides`: a divisor of 24.
    void Ring(Vector3 at, Vector3 right, Vector3 forward, float inner, const Tint& tint, int sides = 24);
    void Strip(Vector3 leftFrom, Vector3 rightFrom, Vector3 leftTo, Vector3 rightTo, const Tint& from, const Tint& to);

    void Finish(); // sorts the shapes in the air and uploads everything
    void DrawGround() const { geometry.Draw(0, onGround); }
    void DrawAir() const { geometry.Draw(onGround, sorted.size() - onGround); }

private:
    void SortAir();
    std::uint32_t Add(Vector3 place, const Tint& tint);
    void Fan(std::vector<std::uint32_t>& into, std::uint32_t first, std::uint32_t count) const;
    void Soft(std::vector<std::uint32_t>& into, Vector3 at, Vector3 right, Vector3 up, const Tint& middle);
    void BeginShape(Vector3 at);

    struct Shape
    {
        float depth;
        std::uint32_t first, count; // indices in `unsorted`
    };
    Viewpoint viewpoint;
    Vector3 light{0, 1, 0}; // direction to the light in camera space; z points toward the camera
    std::vector<MarkVertex> corners;
    std::vector<std::uint32_t> sorted, unsorted; // ground shapes go to `sorted` at once, air shapes in Finish
    std::size_t onGround = 0;                    // number of indices in `sorted` that belong to the ground
    std::vector<Shape> shapes;
    GlGeometry geometry;
};
