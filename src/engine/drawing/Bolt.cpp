#include "Bolt.h"
#include "Blends.h"
#include "engine/core/Clock.h"
#include "engine/core/Object.h"

void Bolt::AddTo(Blends& blends) const
{
    if (!to)
        return;
    const Vector3 start = from ? from->Position() : Owner().Position(), end = to->Position();
    const Vector3 way = end - start, side = Normalized(Cross(way, blends.From().forward));
    const Vector3 up = Normalized(Cross(side, way));
    const int pieces = std::clamp(int(Length(way) / 0.7f), 2, 24);
    const std::uint32_t flicker = std::uint32_t(Clock::Now() * 24);
    Vector3 last = start;
    for (int i = 1; i <= pieces; i++)
    {
        const float seed = float(flicker * 31 + std::uint32_t(i) * 17);
        const float bend = i < pieces ? sway : 0;
        const Vector3 next = start + way * (float(i) / float(pieces)) +
                             (side * std::sin(seed * 12.9f) + up * std::sin(seed * 78.2f)) * bend;
        blends.Streak(last, next, width * 6, Tint::Light(color, 0.25f), Tint::Light(color, 0.25f));
        const Tint rim = Tint::Cover(color.WithAlpha(0.8f)); // added light alone would be invisible on bright ground
        blends.Streak(last, next, width * 2.4f, rim, rim);
        blends.Streak(last, next, width, Tint::Cover({0.9f, 1, 1}), Tint::Cover({0.9f, 1, 1}));
        last = next;
    }
}

DESCRIBE(Bolt, Effect, from, to, color, width, sway);
