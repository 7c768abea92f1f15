#pragma once
#include <algorithm>
#include <cstdint>

namespace Vek
{
// Limits how often something may happen: `perSecond` times per second, with bursts of up to `burst`. Allow large
// bursts: after a stall, even an honest player's connection delivers everything at once.
class RateLimit
{
public:
    RateLimit(double perSecond, double burst) : _perSecond(perSecond), _burst(burst) {}
    bool IsUsedUp(std::int64_t now) const { return Used(now) + 1 > _burst; } // now: ms
    bool Use(std::int64_t now)                                               // returns false if the limit is reached
    {
        const bool isAllowed = !IsUsedUp(now);
        _used = Used(now) + isAllowed;
        _since = now;
        return isAllowed;
    }

private:
    double Used(std::int64_t now) const { return std::max(0., _used - double(now - _since) / 1000 * _perSecond); }
    double _perSecond, _burst, _used = 0;
    std::int64_t _since = 0; // ms
};
}
