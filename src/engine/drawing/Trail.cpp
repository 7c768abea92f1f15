#include "Trail.h"
#include "Blends.h"
#include "engine/core/Object.h"

// Both ends of a piece on the ground become narrow and faint.
struct Trail::Taper
{
    static constexpr float Tip = 1.6f; // metres over which an end tapers
    float length;                      // length of the piece in metres
    float closed;                      // 0 while the newer end is still at full width, 1 once it tapers, too

    float At(float way) const // fraction of the full width and strength
    {
        return Clamp01(std::min(way / Tip, Lerp(1.0f, (length - way) / Tip, closed)));
    }
};

void Trail::OnEnabled()
{
    Effect::OnEnabled();
    Clear();
    constexpr float fast = 20; // m/s
    points.reserve(std::size_t(life * fast / step));
}

void Trail::Cut()
{
    cut = true;
}

void Trail::Clear()
{
    points.clear();
    cut = true;
}

void Trail::Draw(Vector3 from, Vector3 to)
{
    points.push_back({from, Vector3(0), 0, 0, true});
    points.push_back({to, Vector3(0), 0, Distance(from, to), false});
    cut = true;
}

void Trail::Move(float seconds)
{
    for (Point& point : points)
        point.age += seconds;
    std::size_t faded = 0; // a segment is removed when both of its ends have faded
    while (faded + 1 < points.size() && points[faded + 1].age >= life)
        faded++;
    if (faded + 1 == points.size() && points[faded].age >= life)
        faded++;
    points.erase(points.begin(), points.begin() + std::ptrdiff_t(faded));

    if (!emits)
        return;
    const Vector3 at = Owner().Position();
    constexpr float fastest = 200, widestBreak = 6; // m/s, above which the object was teleported; metres, for `joins`
    const float gap = points.empty() ? 0 : Distance(at, points.back().place);
    const bool isBreak = cut && !points.empty() && points.back().age < joins && gap < widestBreak;
    if (points.empty() || (cut && !isBreak) || gap > 1 + fastest * points.back().age)
    {
        points.push_back({at, Vector3(0), 0, 0, true});
        points.push_back({at, Vector3(0), 0, 0, false}); // the newest point moves with the object
        cut = false;
        return;
    }
    if (isBreak)
        points.push_back(points.back());
    cut = false;
    Point& newest = points.back();
    const Point& before = points[points.size() - 2];
    const Vector3 way = at - before.place, moved = at - newest.place;
    newest.place = at;
    newest.age = 0;
    newest.begins = false;
    const float length = Length(way);
    newest.way = before.way + length;
    const Vector3 side = Normalized(Cross(Up, way)) * 0.5f;
    newest.side = side;
    if (before.begins)
        points[points.size() - 2].side = side;
    constexpr float straight = 2.5f; // degrees
    if (length >= (onGround ? longest : step) || (length >= step && AngleBetween(way, moved) > straight))
        points.push_back({at, side, 0, newest.way, false});
}

void Trail::AddTo(Blends& blends) const
{
    for (std::size_t first = 0, i = 1; i <= points.size(); i++)
        if (i == points.size() || points[i].begins)
        {
            AddPiece(blends, first, i - 1);
            first = i;
        }
}

void Trail::AddPiece(Blends& blends, std::size_t first, std::size_t last) const
{
    constexpr float closing = 0.25f; // seconds that the newer end takes to taper after the piece has ended
    const bool isGrowing = emits && !cut && last + 1 == points.size();
    const float closed = isGrowing ? 0 : Clamp01((points[last].age - joins) / closing);
    const Taper taper{points[last].way, closed};
    for (std::size_t i = first + 1; i <= last; i++)
    {
        const Point &from = points[i - 1], &to = points[i];
        if (!blends.From().frustum.Sees(from.place, to.way - from.way + std::max(width, endWidth)))
            continue;
        if (onGround)
            AddSegmentOnGround(blends, from, to, taper);
        else
            AddSegmentInAir(blends, from, to);
    }
}

void Trail::AddSegmentInAir(Blends& blends, const Point& from, const Point& to) const
{
    const float middle = (from.age + to.age) / 2;
    blends.Streak(from.place, to.place, Lerp(width, endWidth, middle / life), TintAt(from.age, 1), TintAt(to.age, 1));
}

void Trail::AddSegmentOnGround(Blends& blends, const Point& from, const Point& to, const Taper& taper) const
{
    struct Section // across the trail
    {
        Vector3 left, right;
        Tint tint;
    };
    const auto sectionAt = [&](float way) -> Section
    {
        const float t = (way - from.way) / (to.way - from.way), full = taper.At(way);
        const float age = LerpUnclamped(from.age, to.age, t);
        const Vector3 place = LerpUnclamped(from.place, to.place, t);
        const Vector3 side =
            LerpUnclamped(from.side, to.side, t) * (Lerp(width, endWidth, age / life) * Lerp(0.3f, 1.0f, full));
        return {place - side, place + side, TintAt(age, full)};
    };
    // Segments are split where the tapered ends of the piece begin.
    const float tapered = std::min(Taper::Tip, taper.length / 2);
    float start = from.way;
    for (const float end : {Clamp(tapered, from.way, to.way), Clamp(taper.length - tapered, from.way, to.way), to.way})
        if (end > start)
        {
            const Section a = sectionAt(start), b = sectionAt(end);
            blends.Strip(a.left, a.right, b.left, b.right, a.tint, b.tint);
            start = end;
        }
}

Tint Trail::TintAt(float age, float strength) const
{
    const Color now = Lerp(color, endColor, age / life);
    return Tint::Of(now, now.a * strength, now.a * strength * (1 - light));
}

DESCRIBE(Trail, Effect, width, endWidth, life, color, endColor, light, onGround, emits, step, longest, joins,
         SetEmission, Cut, Clear);
