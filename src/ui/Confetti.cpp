#include "ui/Confetti.h"

#include "engine/core/Clock.h"
#include "engine/maths/Maths.h"

void Confetti::OnEnabled()
{
    began = Clock::UnscaledNow();
}

// Returns a pseudo-random number from 0 to 1 for a property of one scrap. It is the same in every frame.
static float Share(int scrap, int what)
{
    const float mixed = std::sin(float(scrap) * 12.9898f + float(what) * 78.233f) * 43758.547f;
    return mixed - std::floor(mixed);
}

void Confetti::Draw(Painter& paint, const Rect& r) const
{
    const float time = float(Clock::UnscaledNow() - began);
    if (time > seconds || colors.empty())
        return;
    for (int i = 0; i < count; ++i)
    {
        const float fallTime = seconds * Lerp(0.6f, 1.f, Share(i, 0)), fallen = time / fallTime;
        if (fallen > 1)
            continue;
        const float size = Lerp(12.f, 26.f, Share(i, 1)) * paint.unit,
                    turn = (Share(i, 2) * 2 - 1) * 9 * time + float(i);
        const float flutter = std::sin(time * Lerp(3.f, 7.f, Share(i, 3)) + float(i)) * 40 * paint.unit;
        const Vector2 middle{r.x + Share(i, 4) * r.width + flutter,
                             r.Top() + size - (r.height + 2 * size) * fallen * Lerp(0.7f, 1.f, fallen)};
        const Vector2 along = Vector2(std::cos(turn), std::sin(turn)) * size / 2.f;
        const Vector2 across = Vector2(-along.y, along.x) * (0.25f + 0.35f * std::abs(std::cos(turn * 1.7f)));
        paint.Polygon(
            {middle - along - across, middle - along + across, middle + along + across, middle + along - across},
            colors[std::size_t(i) % colors.size()]);
    }
}

DESCRIBE(Confetti, Graphic, count, seconds, colors);
