#include "levels/build/LevelRoad.h"
#include <algorithm>
#include <ranges>

namespace
{
constexpr int SamplesToPoint = 5;
constexpr float PointsApart = 10, FarApart = 15; // metres

Vector4 Spline(const Vector4& a, const Vector4& b, const Vector4& c, const Vector4& d, float t) // curve from b to c
{
    const float t2 = t * t, t3 = t2 * t;
    return 0.5f * (2.f * b + (c - a) * t + (2.f * a - 5.f * b + 4.f * c - d) * t2 + (3.f * (b - c) + d - a) * t3);
}

float LengthFlat(Vector3 v)
{
    return Length(Flat(v));
}

float Apart(const Vector4& a, const Vector4& b)
{
    return glm::length(Vector2(b.x - a.x, b.y - a.y));
}

// Recipes can define points far apart. Adds points about every 10 m on a smooth curve through them.
std::vector<Vector4> FillGaps(const std::vector<Vector4>& points, bool open)
{
    const int count = int(points.size()), gaps = open ? count - 1 : count;
    const auto point = [&](int i)
    { return points[std::size_t(open ? std::clamp(i, 0, count - 1) : (i + count) % count)]; };
    const auto isFar = [&](int i) { return Apart(point(i), point(i + 1)) > FarApart; };
    if (std::ranges::none_of(std::views::iota(0, gaps), isFar))
        return points;

    const auto slope = [&](int i) // change per metre
    {
        const float metres = Apart(point(i - 1), point(i)) + Apart(point(i), point(i + 1));
        return (point(i + 1) - point(i - 1)) / std::max(metres, 0.1f);
    };
    std::vector<Vector4> filled;
    for (int i = 0; i < gaps; ++i)
    {
        const Vector4 from = point(i), to = point(i + 1);
        const float length = Apart(from, to);
        const int pieces = isFar(i) ? int(std::lround(length / PointsApart)) : 1;
        for (int k = 0; k < pieces; ++k)
        {
            const float t = float(k) / float(pieces), t2 = t * t, t3 = t2 * t;
            filled.push_back((2 * t3 - 3 * t2 + 1) * from + (t3 - 2 * t2 + t) * length * slope(i) +
                             (3 * t2 - 2 * t3) * to + (t3 - t2) * length * slope(i + 1));
        }
    }
    if (open)
        filled.push_back(points.back());
    return filled;
}
} // namespace

LevelRoad::LevelRoad(const std::vector<Vector4>& written, bool isOpen) : open(isOpen)
{
    if (written.size() < 2)
        return;
    const std::vector<Vector4> points = FillGaps(written, open);
    const int count = int(points.size());
    const auto point = [&](int i)
    { return points[std::size_t(open ? std::clamp(i, 0, count - 1) : (i + count) % count)]; };
    for (int i = 0; i < (open ? count - 1 : count); ++i)
        for (int k = 0; k < SamplesToPoint; ++k)
        {
            const Vector4 p = Spline(point(i - 1), point(i), point(i + 1), point(i + 2), float(k) / SamplesToPoint);
            samples.push_back({.at = {p.x, p.w, p.y}, .half = p.z / 2});
        }
    if (open)
        samples.push_back({.at = {points.back().x, points.back().w, points.back().y}, .half = points.back().z / 2});

    const int all = int(samples.size());
    const auto sample = [&](int i) -> RoadSample&
    { return samples[std::size_t(open ? std::clamp(i, 0, all - 1) : (i + all) % all)]; };
    for (int i = 0; i < all; ++i)
    {
        sample(i).forward = Normalized(Flat(sample(i + 1).at - sample(i - 1).at));
        sample(i).along = length;
        if (i + 1 < all || !open)
            length += LengthFlat(sample(i + 1).at - sample(i).at);
    }
    for (int i = 0; i < all; ++i) // measured over about 8 m, because single points are uneven
    {
        const RoadSample &before = sample(i - 2), &after = sample(i + 2);
        const float apart = LengthFlat(after.at - sample(i).at) + LengthFlat(sample(i).at - before.at);
        sample(i).bend = apart > 0 ? DeltaAngle(Heading(before.forward), Heading(after.forward)) / apart : 0;
    }
}

RoadSample LevelRoad::At(float along) const
{
    if (samples.empty())
        return {};
    along = open ? Clamp(along, 0, length) : Repeat(along, length);
    const auto after = std::upper_bound(samples.begin(), samples.end(), along,
                                        [](float metres, const RoadSample& s) { return metres < s.along; });
    const int from = int(after - samples.begin()) - 1;
    if (from >= PieceCount())
        return samples.back();
    const RoadSample &a = samples[std::size_t(from)], &b = Next(from);
    const float end = b.along > a.along ? b.along : length;
    const float t = InverseLerp(a.along, end, along);
    return {.at = Lerp(a.at, b.at, t),
            .forward = Normalized(Lerp(a.forward, b.forward, t)),
            .half = Lerp(a.half, b.half, t),
            .along = along,
            .bend = Lerp(a.bend, b.bend, t)};
}

RoadNearness LevelRoad::Nearest(Vector2 place) const
{
    RoadNearness nearest;
    for (int i = 0; i < PieceCount(); ++i)
    {
        const RoadSample &a = samples[std::size_t(i)], &b = Next(i);
        const Vector2 from{a.at.x, a.at.z}, line = Vector2(b.at.x, b.at.z) - from;
        const float t = Clamp01(glm::dot(place - from, line) / glm::dot(line, line));
        const Vector2 off = place - from - line * t;
        const float half = Lerp(a.half, b.half, t);
        const float reach = nearest.outside + half;
        if (const float squared = glm::dot(off, off); reach > 0 && squared < reach * reach)
        {
            const float distance = std::sqrt(squared);
            nearest.outside = distance - half;
            nearest.aside = off.x * line.y - off.y * line.x > 0 ? distance : -distance;
            nearest.along = a.along + t * glm::length(line);
            nearest.height = Lerp(a.at.y, b.at.y, t);
        }
    }
    return nearest;
}
