#include "Marks.h"
#include "engine/core/Object.h"
#include "Sun.h"

static Vector3 At(const Matrix4& place, Vector3 point)
{
    return Vector3(place * Vector4(point, 1));
}

static void AddChevrons(Blends& to, const Mark& mark, const Matrix4& place, const Tint& tint)
{
    for (int i = 0; i < std::max(1, mark.n); i++)
    {
        const Vector3 tip = mark.at + mark.step * float(i) + Vector3(0, 0, mark.depth);
        for (const float side : {-1.0f, 1.0f})
        {
            const Vector3 end = tip + Vector3(side * mark.width / 2, 0, -mark.depth), thick(0, 0, -mark.thick);
            to.Strip(At(place, end), At(place, end + thick), At(place, tip), At(place, tip + thick), tint, tint);
        }
    }
}

static Color Graded(const Color& color, const Grading& grading)
{
    const Vector3 seen = grading.Apply(Rgb(color));
    return {seen.r, seen.g, seen.b, color.a};
}

void AddMark(Blends& to, const Mark& mark, const Matrix4& place, const Theme& theme)
{
    // Paint gets the same color grading as the objects around it.
    const bool isPaint = mark.strength <= 0 && (mark.kind == MarkKind::Ring || mark.kind == MarkKind::Chevrons);
    const Tint tint =
        Tint::Of(isPaint ? Graded(mark.color, theme.grading) : mark.color,
                 mark.strength > 0 ? mark.strength * (mark.steady ? 1 : theme.glow) : mark.alpha, mark.alpha);
    const Vector3 at = At(place, mark.at), right(place[0]), up(place[1]), forward(place[2]);
    switch (mark.kind)
    {
    case MarkKind::Disc:
        return to.Disc(at, right * mark.radius, forward * mark.radius, tint);
    case MarkKind::Ring:
        return to.Ring(at, right * mark.radius, forward * mark.radius, mark.inner / std::max(0.01f, mark.radius), tint,
                       mark.n > 0 ? mark.n : 24);
    case MarkKind::Halo:
        return to.Halo(at, mark.radius * Length(up), tint, mark.at.y * Length(up));
    case MarkKind::Column:
        return to.Column(at, mark.radius * Length(right), mark.height * Length(up), tint);
    case MarkKind::Chevrons:
        return AddChevrons(to, mark, place, tint);
    case MarkKind::Sweep:
        return to.Strip(At(place, mark.at + Vector3(-mark.from.x, 0, mark.from.y)),
                        At(place, mark.at + Vector3(mark.from.x, 0, mark.from.y)),
                        At(place, mark.at + Vector3(-mark.to.x, 0, mark.to.y)),
                        At(place, mark.at + Vector3(mark.to.x, 0, mark.to.y)), tint, NoTint);
    }
}

void GroundMark::AddTo(Blends& blends) const
{
    AddMark(blends, mark, Owner().World(), Sun::Now());
}

DESCRIBE(GroundMark, Effect, mark);
