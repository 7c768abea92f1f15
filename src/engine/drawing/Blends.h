#pragma once
// Everything see-through that is new in each frame: dust, smoke, fire, sparks, tyre tracks, discs of light and dark.
// It becomes one mesh. Shapes in the air are drawn from far to near, those on the ground before them, as they came.
#include "engine/drawing/Frustum.h"
#include "engine/drawing/Gl.h"

struct Tint // a color ready for blending: multiplied by its alpha, and alpha 0 adds light
{
    std::uint8_t parts[4];
    static Tint Cover(const Color& color) { return Of(color, color.a, color.a); } // alpha 1 hides what is behind
    static Tint Light(const Color& color, float power) { return Of(color, power, 0); }
    static Tint Of(const Color& color, float power, float alpha);
};
inline constexpr Tint NoTint{{0, 0, 0, 0}};

struct Sight // from where a picture is taken
{
    Vector3 eye{0, 0, 0}, right = Right, up = Up, forward = Forward;
    Frustum frustum; // to leave out what nobody would see
};

class Blends
{
public:
    void Start(const Sight& sight, Vector3 toSun = Up);
    const Sight& From() const { return sight; }

    // In the air; all of them face the camera.
    void Puff(Vector3 at, float radius, float turn, const Tint& lit, const Tint& shade); // a cloud; turn in degrees
    void Chip(Vector3 at, float radius, float turn, const Tint& tint); // a splinter, seen from any side as it turns
    void Halo(Vector3 at, float radius, const Tint& middle, float height = 0); // soft; so high above its ground
    void Column(Vector3 foot, float radius, float height, const Tint& tint);   // of light, running out upward
    void Streak(Vector3 from, Vector3 to, float width, const Tint& start, const Tint& end);
    void Spark(Vector3 tail, Vector3 head, float width, const Tint& tint); // pointed at both ends
    void Tongue(Vector3 foot, Vector3 tip, float width, const Tint& outside, const Tint& inside); // of fire

    // On the ground, spanned by two directions as long as its radius.
    void Disc(Vector3 at, Vector3 right, Vector3 forward, const Tint& middle);           // soft
    void Ring(Vector3 at, Vector3 right, Vector3 forward, float inner, const Tint& tint, // inner: share of the radius
              int sides = 24);
    void Strip(Vector3 leftFrom, Vector3 rightFrom, Vector3 leftTo, Vector3 rightTo, const Tint& from, const Tint& to);

    void Finish(); // hands it all to the graphics card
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
        std::uint32_t first, count; // in `unsorted`
    };
    Sight sight;
    Vector3 light{0, 1, 0}; // where the sun is for the camera: right, up, toward it
    std::vector<MarkCorner> corners;
    std::vector<std::uint32_t> sorted, unsorted; // what lies on the ground at once, what is in the air in the end
    std::size_t onGround = 0;                    // so many of the sorted ones
    std::vector<Shape> shapes;
    GlGeometry geometry;
};
