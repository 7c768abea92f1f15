#pragma once
// What a server can tell of a game without knowing its cars and weapons: how often, how far, how fast.
#include "engine/maths/Maths.h"

#include <algorithm>
#include <cstdint>
#include <deque>
#include <vector>

namespace Dromvex::Server
{
constexpr int ClocksDiffer = 1000; // ms, of games

// Nobody is ahead of the clock, and nothing takes a minute to arrive. Games count with the times that they are told.
inline std::int64_t PossibleTime(std::int64_t told, std::int64_t now)
{
    return std::clamp(told, now - 60'000, now);
}

// Where a car was in the last seconds, by its own word. States get lost, and between two of them it may have been
// wherever it could drive meanwhile.
class Track
{
public:
    static constexpr float Fastest = 50;    // m/s: the best cars reach 34, and 12 more with nitro
    static constexpr float FastestLap = 32; // m/s from gate to gate: the same, driven without a mistake, reach 28
    void Add(Vector3 place, std::int64_t time);
    bool IsAt(Vector3 place, std::int64_t time, float near = Near) const;
    // For what is told without its time, and can come late.
    bool IsLatelyAt(Vector3 place, std::int64_t now, float near = Near) const;
    bool IsLatelyNear(const Track& other, float near, std::int64_t now) const; // both at the same time
    bool HasGaps(std::int64_t now) const;                                      // his line stood still
    // He has come by driving, since the last time that he came back to life at one of these places.
    bool HasDriven(const std::vector<Vector3>& starts) const;

private:
    static constexpr float Near = 20; // metres: from a car to whatever it touches
    struct Point
    {
        Vector3 place;
        std::int64_t time; // ms
    };
    std::deque<Point> _points;
};
}
