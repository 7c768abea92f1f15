#pragma once
// The smooth middle line of a level's road, and what is asked about it while a level is built.
#include "engine/maths/Maths.h"
#include <vector>

struct RoadSample
{
    Vector3 at{0, 0, 0};       // the middle of the road
    Vector3 forward = Forward; // flat
    float half = 8;            // of the width
    float along = 0;           // metres from the start line
    float bend = 0;            // degrees a metre, to the right
    Vector3 Right() const { return {forward.z, 0, -forward.x}; }
    Vector3 Aside(float metres) const { return at + Right() * metres; } // to the right of the middle
};

struct RoadNearness
{
    float outside = 1e9f; // metres beyond the road's edge, negative on the road
    float aside = 0;      // metres to the right of its middle
    float along = 0;
    float height = 0;
};

class LevelRoad
{
public:
    LevelRoad(const std::vector<Vector4>& points, bool open); // x, z, width, height

    const std::vector<RoadSample>& Samples() const { return samples; } // 2 m apart; a ring does not repeat its first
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
