#include "levels/build/LevelMarks.h"

namespace
{
constexpr float OverGround = 0.03f;
constexpr float MirrorHeight = 1.5f; // metres; higher things aren't reflected
constexpr int SoftSides = 12;
}

LevelMarks::Tint LevelMarks::Cover(const Color& color, float alpha)
{
    const auto byte = [](float value) { return std::uint8_t(std::lround(Clamp01(value) * 255)); };
    return {{byte(color.r * alpha), byte(color.g * alpha), byte(color.b * alpha), byte(alpha)}};
}

LevelMarks::Tint LevelMarks::Light(const Color& color, float strength) const
{
    Tint tint = Cover(color, strength * theme.glow);
    tint.parts[3] = 0;
    return tint;
}

std::uint32_t LevelMarks::Corner(Vector3 at, Tint tint)
{
    MarkVertex corner{at, {}};
    std::copy(std::begin(tint.parts), std::end(tint.parts), corner.color);
    mesh.vertices.push_back(corner);
    return std::uint32_t(mesh.vertices.size() - 1);
}

void LevelMarks::Fan(std::uint32_t first, std::uint32_t count)
{
    for (std::uint32_t i = 1; i + 1 < count; ++i)
        mesh.indices.insert(mesh.indices.end(), {first, first + i, first + i + 1});
}

void LevelMarks::Quad(const Vector3 (&corners)[4], const Tint (&tints)[4])
{
    const std::uint32_t first = std::uint32_t(mesh.vertices.size());
    for (int i = 0; i < 4; ++i)
        Corner(corners[i], tints[i]);
    Fan(first, 4);
}

void LevelMarks::SoftDisc(Vector3 at, Vector3 right, Vector3 forward, Tint middle)
{
    // Approximates a smooth falloff with three rings.
    const auto share = [&](float part)
    {
        Tint tint = middle;
        for (std::uint8_t& value : tint.parts)
            value = std::uint8_t(float(value) * part);
        return tint;
    };
    const std::uint32_t first = Corner(at, middle);
    for (const auto& [radius, part] : {std::pair(0.3f, 0.62f), {0.6f, 0.2f}, {1.f, 0.f}})
        for (int i = 0; i < SoftSides; ++i)
        {
            const float angle = float(i) * 2 * Pi / SoftSides;
            Corner(at + (right * std::sin(angle) + forward * std::cos(angle)) * radius, share(part));
        }
    for (std::uint32_t i = 0; i < SoftSides; ++i)
    {
        const std::uint32_t next = (i + 1) % SoftSides;
        mesh.indices.insert(mesh.indices.end(), {first, first + 1 + i, first + 1 + next});
        for (std::uint32_t ring : {1u, 1u + SoftSides})
        {
            const std::uint32_t inner = first + ring, outer = inner + SoftSides;
            mesh.indices.insert(mesh.indices.end(),
                                {inner + i, outer + i, outer + next, inner + i, outer + next, inner + next});
        }
    }
}

void LevelMarks::Chevron(Vector3 tip, Vector3 forward, float width, float depth, float thick, Tint tint)
{
    const Vector3 right{forward.z, 0, -forward.x};
    for (const float side : {-1.f, 1.f})
    {
        const Vector3 end = tip + right * (side * width / 2) - forward * depth;
        Quad({tip, end, end - forward * thick, tip - forward * thick}, {tint, tint, tint, tint});
    }
}

void LevelMarks::Add(const Mark& mark, const Matrix4& place)
{
    const Vector3 seen = theme.grading.Apply({mark.color.r, mark.color.g, mark.color.b});
    const float strength = mark.strength / (mark.steady ? theme.glow : 1);
    const Tint tint = strength > 0 ? Light(mark.color, strength) : Cover({seen.x, seen.y, seen.z}, mark.alpha);
    const Vector3 at = Vector3(place * Vector4(mark.at, 1));
    const float scale = Length(Vector3(place[0]));
    const Vector3 right = Vector3(place[0]), forward = Vector3(place[2]);
    switch (mark.kind)
    {
    case MarkKind::Disc:
        return SoftDisc(at, right * mark.radius, forward * mark.radius, tint);
    case MarkKind::Ring:
    {
        const int sides = mark.n > 0 ? mark.n : 20;
        for (int i = 0; i < sides; ++i)
        {
            const auto on = [&](int corner, float radius)
            {
                const float angle = float(corner) * 2 * Pi / float(sides);
                return at + (right * std::sin(angle) + forward * std::cos(angle)) * radius;
            };
            Quad({on(i, mark.inner), on(i, mark.radius), on(i + 1, mark.radius), on(i + 1, mark.inner)},
                 {tint, tint, tint, tint});
        }
        return;
    }
    case MarkKind::Halo: // tilted, to be visible from a camera at 45 degrees and from one near the ground
        return SoftDisc(at, Right * (mark.radius * scale), Normalized(Vector3(0, 1, 0.5f)) * (mark.radius * scale),
                        tint);
    case MarkKind::Column:
        for (const Vector3& across : {Right, Vector3(0, 0, 1)})
        {
            const Vector3 half = across * (mark.radius * scale), top = Up * (mark.height * scale);
            Quad({at - half, at - half + top, at + half + top, at + half}, {tint, Tint{}, Tint{}, tint});
        }
        return;
    case MarkKind::Chevrons:
        for (int i = 0; i < mark.n; ++i)
            Chevron(Vector3(place * Vector4(mark.at + mark.step * float(i), 1)) + forward * (mark.depth + mark.thick),
                    Normalized(forward), mark.width * scale, mark.depth * scale, mark.thick * scale, tint);
        return;
    case MarkKind::Sweep:
    {
        const auto on = [&](Vector2 end, float side)
        { return Vector3(place * Vector4(side * end.x, mark.at.y, end.y, 1)); };
        Quad({on(mark.from, -1), on(mark.from, 1), on(mark.to, 1), on(mark.to, -1)}, {tint, tint, Tint{}, Tint{}});
        return;
    }
    }
}

void LevelMarks::AddReflection(const Face& glowing)
{
    // The camera looks down at 45 degrees and never turns: a point one metre above the ground is reflected one metre
    // closer to the camera.
    const float ground = road.Nearest({glowing.corners[0].x, glowing.corners[0].z}).height;
    if (glowing.Normal().z > 0.3f ||
        std::all_of(glowing.corners.begin(), glowing.corners.end(),
                    [&](const Vector3& corner) { return corner.y > ground + MirrorHeight * 0.95f; }))
        return;
    const std::uint32_t first = std::uint32_t(mesh.vertices.size());
    for (const Vector3& corner : glowing.corners)
    {
        const RoadNearness near = road.Nearest({corner.x, corner.z});
        const float height = std::max(0.f, corner.y - near.height);
        const float share = style.gloss * std::max(0.f, 1 - height / MirrorHeight);
        Corner({corner.x, near.height + OverGround, corner.z - height}, Light(glowing.color, share));
    }
    Fan(first, std::uint32_t(glowing.corners.size()));
}

void LevelMarks::AddShadow(const std::vector<Vector3>& corners)
{
    const Vector3 foot = std::ranges::min(corners, {}, &Vector3::y);
    const float ground = foot.y, level = road.Nearest({foot.x, foot.z}).height;
    std::vector<Vector2> fallen;
    for (const Vector3& corner : corners)
        fallen.push_back(Vector2(corner.x, corner.z) -
                         Vector2(theme.toSun.x, theme.toSun.z) * ((corner.y - ground) / std::max(0.2f, theme.toSun.y)));
    std::ranges::sort(fallen, [](Vector2 a, Vector2 b) { return a.x != b.x ? a.x < b.x : a.y < b.y; });
    std::vector<Vector2> around; // convex hull: first one side, then back along the other
    for (int side = 0; side < 2; ++side, std::ranges::reverse(fallen))
    {
        const std::size_t start = around.size();
        for (const Vector2& next : fallen)
        {
            const auto isInward = [&](Vector2 a, Vector2 b)
            { return (b.x - a.x) * (next.y - a.y) - (b.y - a.y) * (next.x - a.x) >= 0; };
            while (around.size() >= start + 2 && isInward(around[around.size() - 2], around.back()))
                around.pop_back();
            around.push_back(next);
        }
        around.pop_back(); // the other side starts with this point
    }
    // Marks are drawn with a depth offset towards the camera, which looks down at 45 degrees. Without moving the shadow
    // back, it would cover the foot of the object.
    constexpr float Back = 0.055f;
    constexpr float OfGround = 0.6f;
    const Vector3 left = theme.ShadowTint(); // fraction of the light left in the shadow
    const float least = std::min({left.r, left.g, left.b}), alpha = 1 - least;
    const Vector3 color = (left - least) * (OfGround / std::max(0.01f, alpha));
    const std::uint32_t first = std::uint32_t(mesh.vertices.size());
    for (const Vector2& corner : around)
        Corner({corner.x, ground + road.Nearest(corner).height - level - Back, corner.y + Back},
               Cover({color.r, color.g, color.b}, alpha));
    Fan(first, std::uint32_t(around.size()));
}

// Reflections on wet ground are strokes towards the camera, with random width and length.
void LevelMarks::AddStroke(Vector3 from, float width, float length, Tint tint)
{
    const Vector3 half = Right * (width / 2), end = from - Forward * length;
    const Vector3 to{end.x, road.Nearest({end.x, end.z}).height + OverGround, end.z};
    Quad({from - half, from, to, to - half * 1.5f}, {Tint{}, tint, Tint{}, Tint{}});
    Quad({from, from + half, to + half * 1.5f, to}, {tint, Tint{}, Tint{}, Tint{}});
}

void LevelMarks::AddGleam(const Lamp& lamp)
{
    // The gleam is where the road begins on the way from the lamp to the camera, at most `Farthest` metres away.
    constexpr float Farthest = 9, Step = 0.5f;
    Vector3 at = lamp.at;
    RoadNearness near = road.Nearest({at.x, at.z});
    if (road.Samples().empty() || near.outside < 0)
        return;
    for (; near.outside > -0.4f; near = road.Nearest({at.x, at.z}))
        if (at.z -= Step; at.z < lamp.at.z - Farthest)
            return;
    at.y = near.height + OverGround;
    constexpr int Strokes = 4;
    for (int i = 0; i < Strokes; ++i)
    {
        const auto chance = [&](int kind) { return Chance(int(at.x * 4) + i, int(at.z * 4), kind); };
        const float aside = (float(i) + chance(51) - Strokes / 2.f) * lamp.radius * 0.11f;
        AddStroke(at + Right * aside, Lerp(0.6f, 1.8f, chance(52)), lamp.radius * Lerp(0.35f, 0.8f, chance(53)),
                  Light(lamp.color, style.gloss * lamp.power * Lerp(0.2f, 0.55f, chance(54))));
    }
}

void LevelMarks::AddNeonGleams()
{
    const RoadBarrier& wall = style.barrier;
    for (int i = 0; i < road.PieceCount(); ++i)
        for (const float side : {-1.f, 1.f})
        {
            const RoadSample& at = road.Samples()[std::size_t(i)];
            const float facing = side * at.Right().z; // 1: the wall runs horizontally across the screen
            const auto chance = [&](int kind) { return Chance(i, int(side), kind); };
            if (facing < 0.1f || ground.IsUnpaved(at))
                continue;
            const Color& neon = side < 0 ? wall.neonLeft : wall.neonRight;
            const auto line = [&](const RoadSample& sample, float inside)
            { return sample.Aside(side * (sample.half - inside)) + Up * OverGround; };
            const RoadSample& next = road.Next(i);
            const Tint haze = Light(neon, style.gloss * 0.5f * facing); // glow around the reflection of the neon strip
            Quad({line(at, 0), line(next, 0), line(next, wall.height * 0.7f), line(at, wall.height * 0.7f)},
                 {Tint{}, Tint{}, haze, haze});
            Quad({line(at, wall.height * 0.7f), line(next, wall.height * 0.7f), line(next, 3), line(at, 3)},
                 {haze, haze, Tint{}, Tint{}});
            if (facing < 0.3f || chance(61) < 0.25f)
                continue;
            AddStroke(at.Aside(side * at.half) + at.forward * (2 * chance(62)) + Up * OverGround,
                      Lerp(0.3f, 1.3f, chance(63)), facing * Lerp(1.2f, 5.5f, chance(64) * chance(65)),
                      Light(neon, style.gloss * Lerp(0.25f, 0.7f, chance(66))));
        }
}

void LevelMarks::AddTracks(float bend, float wide, float from, float to)
{
    // The racing line: enter the bend on the outside, pass close to the inside, leave on the outside.
    const float side = road.At(bend).bend > 0 ? 1.f : -1.f;
    constexpr float Step = 2, TrackWidth = 0.26f, HalfTrack = 0.75f;
    const auto line = [&](float along)
    {
        const RoadSample at = road.At(along);
        const float t = Clamp01(std::abs(along - bend) / 26);
        const float aside = side * at.half * Lerp(0.52f, -wide, t * t * (3 - 2 * t));
        return std::pair(at.Aside(aside) + Up * OverGround, at.Right());
    };
    for (float along = bend + from; along < bend + to; along += Step)
    {
        const auto fade = [&](float s)
        { return Cover(style.skid, style.skidAlpha * Clamp01(std::min(s - bend - from, bend + to - s) / 10)); };
        const auto [a, rightA] = line(along);
        const auto [b, rightB] = line(along + Step);
        const Tint near = fade(along), far = fade(along + Step);
        for (const float wheel : {-HalfTrack, HalfTrack})
            Quad({a + rightA * (wheel - TrackWidth / 2), b + rightB * (wheel - TrackWidth / 2),
                  b + rightB * (wheel + TrackWidth / 2), a + rightA * (wheel + TrackWidth / 2)},
                 {near, far, far, near});
    }
}

void LevelMarks::AddPatch(const GroundPatch& patch, Vector3 middle, Vector3 longer, Vector3 right, int number)
{
    constexpr int Sides = 9;
    const float radius = Lerp(patch.radius.x, patch.radius.y, Chance(number, 0, 22));
    const auto onGround = [&](Vector3 at)
    {
        if (road.Samples().empty())
            return at + Up * OverGround;
        constexpr float Inside = 0.2f; // metres; stays off the kerb
        const RoadNearness near = road.Nearest({at.x, at.z});
        if (const float over = near.outside + Inside; over > 0)
            at -= right * std::copysign(over, near.aside);
        return Vector3(at.x, near.height + OverGround, at.z);
    };
    // A low-poly shape with a smaller one on top. For water, the smaller one is a reflection.
    const auto shape = [&](Vector3 at, float part, const Color& color, float alpha)
    {
        const Tint tint = Cover(color, alpha);
        const auto outline = [&](int side)
        {
            const float angle = (float(side) + 0.6f * Chance(number, side, 24)) * 2 * Pi / Sides;
            const float reach = radius * part * Lerp(0.7f, 1.15f, Chance(number, side, 25));
            return at + (longer * std::sin(angle) + right * std::cos(angle)) * reach;
        };
        const std::uint32_t first = Corner(onGround(at), tint);
        for (int side = 0; side < Sides; ++side)
            for (const float along : {0.f, 0.33f, 0.67f}) // extra vertices, to follow the kerb in bends
                Corner(onGround(Lerp(outline(side), outline((side + 1) % Sides), along)), tint);
        Fan(first, Sides * 3 + 1);
        mesh.indices.insert(mesh.indices.end(), {first, first + Sides * 3, first + 1});
    };
    shape(middle, 1, patch.color, patch.alpha * 0.7f);
    if (patch.water)
        shape(middle + Forward * (0.16f * radius), 0.66f, patch.mirrored, patch.alpha * 0.5f);
    else
        shape(middle + (longer + right) * (0.1f * radius), 0.6f, patch.color, patch.alpha * 0.35f);
}

void LevelMarks::AddPatches(const GroundPatch& patch, int kind)
{
    for (int i = 0; float(i) * patch.every < road.Length(); ++i)
    {
        const int number = i * 8 + kind;
        const RoadSample at = road.At((float(i) + Chance(number, 0, 20) * 0.6f) * patch.every);
        const float share = patch.atEdge ? (i % 2 ? 1.f : -1.f) : Chance(number, 0, 23) * 1.5f - 0.75f;
        if (!ground.IsUnpaved(at))
            AddPatch(patch, at.Aside(share * at.half), at.forward * (patch.atEdge ? 2.6f : 1.4f), at.Right(), number);
    }
    for (const Vector3& at : ground.PlacesInArena(patch.every, patch.radius.y * 1.5f, kind + 20))
        AddPatch(patch, at, Right * 1.4f, Forward, int(at.x * 100 + at.z) * 8 + kind);
}

void LevelMarks::Stripe(const RoadSample& at, float aside, float ahead, float width, float length, Tint tint)
{
    const Vector3 middle = at.Aside(aside) + at.forward * ahead + Up * OverGround;
    const Vector3 right = at.Right() * (width / 2), forward = at.forward * (length / 2);
    Quad({middle - right - forward, middle - right + forward, middle + right + forward, middle + right - forward},
         {tint, tint, tint, tint});
}

void LevelMarks::AddGrid()
{
    const Tint tint = Cover(style.paint, style.paintAlpha);
    for (const LevelPlace& start : recipe.startPlaces) // a bracket in front of each car
    {
        const RoadNearness near = road.Nearest({start.at.x, start.at.z});
        const RoadSample at = road.At(near.along);
        Stripe(at, near.aside, 2.7f, 3.4f, 0.25f, tint);
        for (const float side : {-1.6f, 1.6f})
            Stripe(at, near.aside + side, 1.9f, 0.2f, 1.35f, tint);
    }
    const LevelPlace& finish = recipe.checkPoints.back();
    const RoadSample at = road.At(road.Nearest({finish.at.x, finish.at.z}).along);
    constexpr float Field = 1;
    const int fields = int(at.half * 2 / Field);
    for (int i = 0; i < fields; ++i) // chequered line
        for (int row = 0; row < 2; ++row)
            if ((i + row) % 2 == 0)
                Stripe(at, (float(i) + 0.5f - float(fields) / 2) * Field, (float(row) - 0.5f) * Field, Field, Field,
                       Cover(style.paint, std::min(1.f, style.paintAlpha * 1.5f)));
}

void LevelMarks::AddCrossings()
{
    for (float along = style.crossings * 0.5f; along < road.Length(); along += style.crossings)
    {
        const RoadSample at = road.At(along);
        constexpr float Straight = 0.35f; // degrees per metre
        if (std::abs(at.bend) > Straight || ground.IsUnpaved(at))
            continue;
        for (float aside = 0.9f - at.half; aside < at.half - 0.5f; aside += 1.5f)
            Stripe(at, aside, 0, 0.8f, 3.6f, Cover(style.paint, style.paintAlpha));
    }
}

void LevelMarks::AddRoad()
{
    for (std::size_t i = 0; i < style.patches.size(); ++i)
        AddPatches(style.patches[i], int(i));
    if (style.gloss > 0 && style.barrier.neon > 0)
        AddNeonGleams();
    if (style.crossings > 0)
        AddCrossings();
    if (style.paintAlpha > 0 && !recipe.checkPoints.empty() && !road.Samples().empty())
        AddGrid();
    for (const float bend : recipe.bends)
    {
        if (style.skidAlpha > 0)
        {
            AddTracks(bend, 0.5f, -64, 44);
            AddTracks(bend + 3, 0.25f, -34, 70);
        }
        if (style.chevronAlpha > 0)
            for (const float before : {50.f, 44.f})
            {
                const RoadSample at = road.At(bend - before);
                Chevron(at.at + Up * OverGround, at.forward, 5, 2.2f, 1.1f, Cover(style.chevron, style.chevronAlpha));
            }
    }
    for (const GroundRing& ring : style.rings)
        Add({.kind = MarkKind::Ring,
             .color = style.ringColor,
             .alpha = style.ringAlpha,
             .inner = ring.inner,
             .radius = ring.outer},
            glm::translate(Matrix4(1), Vector3(ring.middle.x, OverGround, ring.middle.y)));
}

MarkMesh LevelMarks::Finish()
{
    return std::move(mesh);
}
