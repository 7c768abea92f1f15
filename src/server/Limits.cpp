#include "server/Limits.h"

#include <algorithm>

namespace Dromvex::Server
{
// In ms: interval between stored points, longest accepted delay of a report, and maximum age of stored points.
static constexpr int Apart = 100, Lately = 6000, Remembered = 20000;

void Track::Add(Vector3 place, std::int64_t time)
{
    if (_points.size() > 1 && time - _points[_points.size() - 2].time < Apart)
        _points.pop_back(); // the newest point is always stored, older ones only every 100 ms
    _points.push_back({place, time});
    while (time - _points.front().time > Remembered)
        _points.pop_front();
}

bool Track::IsAt(Vector3 place, std::int64_t time, float near) const
{
    const auto next = std::ranges::upper_bound(_points, time, {}, &Point::time);
    const auto isNear = [&](const Point& point)
    {
        const std::int64_t apart = std::abs(point.time - time);
        // After a longer gap between reports, the car could be almost anywhere.
        return apart < Lately && Distance(point.place, place) <= near + Fastest * float(apart) / 1000;
    };
    return next != _points.begin() && (isNear(next[-1]) || (next != _points.end() && isNear(*next)));
}

bool Track::WasRecentlyNear(Vector3 place, std::int64_t now, float near) const
{
    std::int64_t time = now;
    while (!IsAt(place, time, near) && time > now - Lately)
        time -= Apart;
    return time > now - Lately;
}

bool Track::WasRecentlyNear(const Track& other, float near, std::int64_t now) const
{
    return std::ranges::any_of(_points, [&](const Point& point)
                               { return now - point.time < Lately && other.IsAt(point.place, point.time, near); });
}

bool Track::HasDriven(const std::vector<Vector3>& starts) const
{
    constexpr float differs = 12, // metres; corrections of the client's clock shift its timestamps
        near = 10;                // metres from the respawn position to the first report
    for (std::size_t i = _points.size(); i-- > 1;)
    {
        const Point &from = _points[i - 1], &to = _points[i];
        const float driven = Fastest * float(to.time - from.time) / 1000; // at most, between the two reports
        if (std::ranges::any_of(starts, [&](Vector3 start) { return Distance(start, to.place) < near + driven; }))
            return true;
        if (Distance(from.place, to.place) > differs + driven)
            return false;
    }
    return true;
}

bool Track::HasGaps(std::int64_t now) const
{
    constexpr int gap = 1000; // ms
    if (_points.empty() || now - _points.back().time > Lately)
        return false;
    std::int64_t heard = now;
    for (auto point = _points.rbegin(); point != _points.rend() && heard > now - Lately; ++point)
    {
        if (heard - point->time > gap)
            return true;
        heard = point->time;
    }
    return false;
}
}
