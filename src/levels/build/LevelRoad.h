#pragma once
// The smooth centre line of a level's road, with the queries needed to build the level.
#include "engine/maths/Maths.h"
#include <vector>

struct RoadSample
{
    Vector3 at{0, 0, 0};       // centre of the road
    Vector3 forward = Forward; // horizontal
    float half = 8;            // half of the road's width
    float along = 0;           // metres from the start of the road
    float bend = 0;            // curvature in degrees per metre, positive to the right
    Vector3 Right() const { return {forward.z, 0, -forward.x}; }
    Vector3 Aside(float metres) const { return at + Right() * metres; } // point to the right of the centre
};

struct RoadNearness
{
    float outside = 1e9f; // distance from the road's edge in metres, negative on the road
    float aside = 0;      // metres to the right of the centre
    float along = 0;
    float height = 0;
};

class LevelRoad
{
public:
    LevelRoad(const std::vector<Vector4>& points, bool open); // x, z, width, height

    const std::vector<RoadSample>& Samples() const { return samples; } // about 2 m apart
    bool IsOpen() const { return open; }
    int PieceCount() const { return int(samples.size()) - (open ? 1 : 0); }
    const RoadSample& Next(int sample) const { return samples[std::size_t(sample + 1) % samples.size()]; }
    float Length() const { return length; }
    RoadSample At(float along) const;
    RoadNearness Nearest(Vector2 place) const;

private:
    std::vector<RoadSample> samples;
    float length = 0;
    bool open = false;
};
