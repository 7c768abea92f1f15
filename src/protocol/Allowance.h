#pragma once
#include <algorithm>
#include <cstdint>

namespace Dromvex
{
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
}
