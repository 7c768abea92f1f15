#pragma once
// Plausibility checks for times and positions that clients report. The server can't read the stats of cars and weapons,
// so its limits are constants: raise them if cars become faster or weapons reach further.
#include "engine/maths/Maths.h"

#include <algorithm>
#include <cstdint>
#include <deque>
#include <vector>

namespace Dromvex::Server
{
constexpr int ClocksDiffer = 1000; // ms, tolerated difference between the clocks of clients and server

// Limits a reported time (ms) to the minute before `now`.
inline std::int64_t PossibleTime(std::int64_t reported, std::int64_t now)
{
    return std::clamp(reported, now - 60'000, now);
}

// Positions that a car has reported in the last seconds. Reports get lost, so between two of them the car may have been
// anywhere that it could drive to in that time.
class Track
{
public:
    static constexpr float Fastest = 50;    // m/s; the best cars reach 34, and 12 more with nitro
    static constexpr float FastestLap = 32; // m/s, average over a lap; the best cars reach 28 without any mistake
    void Add(Vector3 place, std::int64_t time);
    bool IsAt(Vector3 place, std::int64_t time, float near = Near) const;
    // Like IsAt(), for reports without a timestamp, which can arrive late.
    bool WasRecentlyNear(Vector3 place, std::int64_t now, float near = Near) const;
    // Returns true if both cars were near each other at the same time.
    bool WasRecentlyNear(const Track& other, float near, std::int64_t now) const;
    bool HasGaps(std::int64_t now) const; // returns true if the connection stalled recently
    // Returns false if the car has jumped since it was last at one of `starts`, where cars respawn. Looks back 20 s.
    bool HasDriven(const std::vector<Vector3>& starts) const;

private:
    static constexpr float Near = 20; // metres; accepted distance between a car and an object that it has touched
    struct Point
    {
        Vector3 place;
        std::int64_t time; // ms
    };
    std::deque<Point> _points;
};
}
