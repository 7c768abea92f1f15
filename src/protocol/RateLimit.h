#pragma once
#include <algorithm>
#include <cstdint>

namespace Dromvex
{
// Limits how often something may happen: `aSecond` times per second, with bursts of up to `atOnce`. Allow long
// bursts: after a stall, even an honest player's connection delivers everything at once.
class RateLimit
{
public:
    RateLimit(double aSecond, double atOnce) : _aSecond(aSecond), _atOnce(atOnce) {}
    bool IsUsedUp(std::int64_t now) const { return Used(now) + 1 > _atOnce; }
    bool Use(std::int64_t now) // false if the limit is reached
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
}
