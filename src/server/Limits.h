#pragma once
// What a server can tell of a game without knowing its cars and weapons: how often, how far, how fast.
#include "engine/maths/Maths.h"

#include <algorithm>
#include <cstdint>
#include <deque>

namespace Dromvex::Server
{
// Nobody is ahead of the clock, and nothing takes a minute to arrive. Games count with the times that they are told.
inline std::int64_t PossibleTime(std::int64_t told, std::int64_t now)
{
    return std::clamp(told, now - 60'000, now);
}

// How often somebody may do a thing. It is counted over a long time: a line that stood still brings all at once what it
// held back, and honest players have such lines.
class Allowance
{
public:
    Allowance(double aSecond, double atOnce) : _aSecond(aSecond), _atOnce(atOnce) {}
    bool IsUsedUp(std::int64_t now) const { return Used(now) + 1 > _atOnce; }
    bool Use(std::int64_t now) // false: not any more
    {
        const bool isAllowed = !IsUsedUp(now);
        _used = Used(now) + isAllowed;
        _since = now;
        return isAllowed;
    }

private:
    double Used(std::int64_t now) const { return std::max(0., _used - double(now - _since) / 1000 * _aSecond); }
    double _aSecond, _atOnce, _used = 0;
    std::int64_t _since = 0; // ms
};

// Where a car was in the last seconds, by its own word. States get lost, and between two of them it may have been
// wherever it could drive meanwhile.
class Track
{
public:
    static constexpr float Fastest = 50; // m/s: the best cars reach 34, and 12 more with nitro
    void Add(Vector3 place, std::int64_t time);
    bool IsAt(Vector3 place, std::int64_t time, float near = Near) const;
    // For what is told without its time, and can come late.
    bool IsLatelyAt(Vector3 place, std::int64_t now, float near = Near) const;
    bool IsLatelyAway(Vector3 place, std::int64_t now) const;
    bool IsLatelyNear(const Track& other, float near, std::int64_t now) const; // both at the same time
    bool HasGaps(std::int64_t now) const;                                      // his line stood still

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
