#include "Trail.h"
#include "Blends.h"
#include "engine/core/Object.h"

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
    constexpr float fastest = 200, widestBreak = 6; // m/s and metres; above these, the object was teleported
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
    constexpr float tip = 1.6f;      // metres over which both ends of a piece taper
    constexpr float closing = 0.25f; // seconds that the newer end takes to taper after the piece has ended
    const float length = points[last].way, rise = std::min(tip, length / 2);
    const bool isDrawn = emits && !cut && last + 1 == points.size();
    const float closed = isDrawn ? 0 : Clamp01((points[last].age - joins) / closing);
    const auto full = [&](float way) // fraction of the full width and strength
    { return onGround ? Clamp01(std::min(way / tip, Lerp(1.0f, (length - way) / tip, closed))) : 1; };
    const auto tint = [this](float age, float share)
    {
        const Color now = Lerp(color, endColor, age / life);
        return Tint::Of(now, now.a * share, now.a * share * (1 - light));
    };
    for (std::size_t i = first + 1; i <= last; i++)
    {
        const Point &from = points[i - 1], &to = points[i];
        if (!blends.From().frustum.Sees(from.place, to.way - from.way + std::max(width, endWidth)))
            continue;
        if (!onGround)
        {
            const float middle = (from.age + to.age) / 2;
            blends.Streak(from.place, to.place, Lerp(width, endWidth, middle / life), tint(from.age, 1),
                          tint(to.age, 1));
            continue;
        }
        const float ways[] = {from.way, Clamp(rise, from.way, to.way), Clamp(length - rise, from.way, to.way), to.way};
        for (int k = 0; k < 3; k++) // splits the segment where the tapered ends begin
        {
            if (ways[k + 1] <= ways[k])
                continue;
            Vector3 left[2], right[2];
            Tint tints[2];
            for (int end = 0; end < 2; end++)
            {
                const float way = ways[k + end], t = (way - from.way) / (to.way - from.way);
                const float age = LerpUnclamped(from.age, to.age, t), share = full(way);
                const Vector3 place = LerpUnclamped(from.place, to.place, t);
                const Vector3 side = LerpUnclamped(from.side, to.side, t) *
                                     (Lerp(width, endWidth, age / life) * Lerp(0.3f, 1.0f, share));
                left[end] = place - side;
                right[end] = place + side;
                tints[end] = tint(age, share);
            }
            blends.Strip(left[0], right[0], left[1], right[1], tints[0], tints[1]);
        }
    }
}

DESCRIBE(Trail, Effect, width, endWidth, life, color, endColor, light, onGround, emits, step, longest, joins,
         SetEmission, Cut, Clear);
