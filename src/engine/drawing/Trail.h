#pragma once
#include "engine/drawing/Effect.h"

struct Tint;

// A trail behind its moving object, such as a tyre mark or the trace of a bullet.
class Trail : public Effect
{
public:
    float width = 0.3f, endWidth = 0.3f; // metres, at the object and at the far end
    float life = 4;                      // seconds until each point has faded
    Color color{0.12f, 0.1f, 0.1f, 0.5f}, endColor{0.12f, 0.1f, 0.1f, 0};
    float light = 0;      // 0: covers what is behind, 1: only adds light
    bool onGround = true; // lies flat; false: faces the camera
    bool emits = true;
    float step = 0.4f; // metres between its points
    float longest = 3; // metres between the points of straight stretches on the ground
    float joins = 0;   // seconds; shorter gaps are closed, for example when a wheel grips for a moment

    void SetEmission(bool on) { emits = on; }
    void Cut(); // ends the current piece, which stays and fades, and begins a new one
    void Clear();
    void Draw(Vector3 from, Vector3 to); // adds a straight piece, for objects that are gone before a frame shows them

private:
    struct Point
    {
        Vector3 place, side; // `side` points to the right and is 0.5 long
        float age;
        float way;   // metres from the start of its piece
        bool begins; // first point of a piece
    };
    struct Taper;
    void OnEnabled() override;
    void Move(float seconds) override;
    void AddTo(Blends& blends) const override;
    void AddPiece(Blends& blends, std::size_t first, std::size_t last) const;
    void AddSegmentInAir(Blends& blends, const Point& from, const Point& to) const;
    void AddSegmentOnGround(Blends& blends, const Point& from, const Point& to, const Taper& taper) const;
    Tint TintAt(float age, float strength) const;
    std::vector<Point> points; // oldest first
    bool cut = true;
};
