#include "Trail.h"
#include "Blends.h"
#include "engine/core/Object.h"

void Trail::OnEnabled()
{
    Effect::OnEnabled();
    Clear();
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
    points.push_back({from, Vector3(0), 0, true});
    points.push_back({to, Vector3(0), 0, false});
    cut = true;
}

void Trail::Move(float seconds)
{
    for (Point& point : points)
        point.age += seconds;
    std::size_t faded = 0; // a piece goes when both of its ends have faded
    while (faded + 1 < points.size() && points[faded + 1].age >= life)
        faded++;
    if (faded + 1 == points.size() && points[faded].age >= life)
        faded++;
    points.erase(points.begin(), points.begin() + std::ptrdiff_t(faded));

    if (!emits)
        return;
    const Vector3 at = Owner().Position();
    constexpr float fastest = 200; // m/s; beyond that it was put somewhere else
    if (cut || points.empty() || Distance(at, points.back().place) > 1 + fastest * seconds)
    {
        points.push_back({at, Vector3(0), 0, true});
        points.push_back({at, Vector3(0), 0, false}); // the newest one goes along with the object
        cut = false;
        return;
    }
    Point& newest = points.back();
    const Point& before = points[points.size() - 2];
    const Vector3 way = at - before.place, moved = at - newest.place;
    newest.place = at;
    newest.age = 0;
    const Vector3 side = Normalized(Cross(Up, way)) * 0.5f;
    newest.side = side;
    if (before.begins)
        points[points.size() - 2].side = side;
    constexpr float straight = 2.5f; // degrees
    const float length = Length(way);
    if (length >= (onGround ? longest : step) || (length >= step && AngleBetween(way, moved) > straight))
        points.push_back({at, side, 0, false});
}

void Trail::AddTo(Blends& blends) const
{
    const auto tint = [this](const Point& point)
    {
        const Color now = Lerp(color, endColor, point.age / life);
        return Tint::Of(now, now.a, now.a * (1 - light));
    };
    for (std::size_t i = 1; i < points.size(); i++)
    {
        const Point &from = points[i - 1], &to = points[i];
        if (to.begins)
            continue;
        const float fromWidth = Lerp(width, endWidth, from.age / life), toWidth = Lerp(width, endWidth, to.age / life);
        if (onGround)
            blends.Strip(from.place - from.side * fromWidth, from.place + from.side * fromWidth,
                         to.place - to.side * toWidth, to.place + to.side * toWidth, tint(from), tint(to));
        else
            blends.Streak(from.place, to.place, (fromWidth + toWidth) / 2, tint(from), tint(to));
    }
}

DESCRIBE(Trail, Effect, width, endWidth, life, color, endColor, light, onGround, emits, step, longest, SetEmission, Cut,
         Clear);
