#include "levels/build/LevelPaving.h"

namespace
{
constexpr float OverRoad = 0.015f; // metres; height of painted lines above the road
constexpr float JointWidth = 0.14f;
constexpr float Rise = 0.12f, Skirt = 0.12f; // metres; width of the kerb's slopes on both sides

Color InTurns(const std::vector<Color>& colors, float along, float step)
{
    return colors[std::size_t(along / step) % colors.size()];
}

Color Varied(Color color, float by, int x, int y)
{
    const float share = 1 - by + 2 * by * Chance(x, y, 11);
    return {color.r * share, color.g * share, color.b * share};
}

Color Darker(Color color, float by)
{
    return Lerp(color, {0, 0, 0}, by);
}
} // namespace

void LevelPaving::Build()
{
    if (style.road.empty())
        return;
    for (int i = 0; i < road.PieceCount(); ++i)
    {
        const RoadSample& near = road.Samples()[std::size_t(i)];
        if (ground.IsUnpaved(near))
            continue;
        for (const float side : {-1.f, 1.f})
        {
            const Piece piece{near, road.Next(i), side, i};
            AddSurface(piece);
            for (const RoadLine& line : style.lines)
                if (line.at != 0 || side > 0) // the centre line exists only once
                    AddLine(piece, line);
            if (style.kerb.width > 0)
                AddKerb(piece);
            if (style.barrier.height > 0)
                AddBarrier(piece);
        }
    }
}

void LevelPaving::AddStrip(const Piece& piece, CrossSectionPoint from, CrossSectionPoint to, Color color,
                           float ownLight, bool casts)
{
    const auto at = [&](const RoadSample& sample, const CrossSectionPoint& b)
    { return sample.Aside(piece.side * (b.share * sample.half + b.out)) + Up * b.up; };
    Face face;
    face.corners = {at(piece.near, from), at(piece.far, from), at(piece.far, to), at(piece.near, to)};
    if (piece.side < 0)
        std::reverse(face.corners.begin(), face.corners.end());
    face.color = color;
    face.ownLight = ownLight;
    squares.Add(std::move(face), casts);
}

void LevelPaving::AddSurface(const Piece& piece)
{
    const int bands = style.bands / 2;
    // Colour variations are longer than wide, along the road. If the road has slabs, each slab is one patch.
    const int patch = style.joint > 0 ? int(piece.near.along / style.joint) : piece.number / 3;
    for (int band = 0; band < bands; ++band)
    {
        const float from = float(band) / float(bands), to = float(band + 1) / float(bands);
        Color color = style.road.front().color;
        for (const RoadBand& one : style.road)
            if ((from + to) / 2 >= one.from)
                color = one.color;
        const int slab = style.joint > 0 ? band / 3 : band;
        AddStrip(piece, {from}, {to}, Varied(color, 0.035f, patch, slab * int(piece.side)));
    }
    if (style.joint > 0 && int((piece.near.along + 2) / style.joint) != patch)
    {
        RoadSample end = piece.near;
        end.at += end.forward * JointWidth;
        AddStrip({piece.near, end, piece.side, piece.number}, {0, 0, OverRoad / 2}, {1, 0, OverRoad / 2},
                 style.jointColor);
    }
}

void LevelPaving::AddLine(const Piece& piece, const RoadLine& line)
{
    const float painted = line.on * float(line.colors.size()), period = painted + line.off;
    const float within = period > 0 ? std::fmod(piece.near.along, period) : 0;
    if (line.off > 0 && within >= painted)
        return;
    const float share = line.at >= 0 ? line.at : 1, out = line.at >= 0 ? 0 : -line.inset, half = line.width / 2;
    AddStrip(piece, {share, out - half, OverRoad}, {share, out + half, OverRoad},
             line.on > 0 ? InTurns(line.colors, within, line.on) : line.colors.front());
}

bool LevelPaving::IsBend(const RoadSample& at) const
{
    constexpr float Straight = 0.7f; // degrees per metre
    for (const float near : {-6.f, 0.f, 6.f})
        if (std::abs(road.At(at.along + near).bend) > Straight)
            return true;
    return false;
}

bool LevelPaving::HasKerb(const RoadSample& at) const
{
    return !style.kerb.bendsOnly || IsBend(at);
}

// Closes the gaps between the road and the terrain. The terrain has straight edges, which don't follow the road exactly
// where it bends or gets wider.
void LevelPaving::AddApron(const Piece& piece, float outside)
{
    constexpr float Width = 1, Under = -0.04f; // metres
    if (style.banks.empty() && !style.floor.empty())
        AddStrip(piece, {1, outside, Under}, {1, outside + Width, Under},
                 Lerp(style.floor.front(), style.floor.back(), 0.5f));
}

void LevelPaving::AddKerb(const Piece& piece)
{
    AddApron(piece, style.kerb.width);
    const RoadKerb& kerb = style.kerb;
    const std::vector<Color>& colors = piece.side < 0 ? kerb.left : kerb.right;
    if (!HasKerb(piece.near)) // a sandy edge instead, with slabs that give a sense of speed
    {
        AddStrip(piece, {1, 0, 0}, {1, kerb.width + 0.1f, -0.01f},
                 Varied(style.road.back().color, 0.03f, piece.number, int(piece.side)));
        if (piece.number % 2 == 0)
            AddStrip(piece, {1, 0.1f, OverRoad}, {1, 0.7f, OverRoad},
                     colors[std::size_t(piece.number / 2) % colors.size()], kerb.light);
        return;
    }
    const Color color = InTurns(colors, piece.near.along, kerb.step);
    if (const RoadSample before = road.At(piece.near.along - 2); !HasKerb(before))
        CloseKerb(piece.near, piece.side, -piece.near.forward, color);
    if (!HasKerb(piece.far))
        CloseKerb(piece.far, piece.side, piece.far.forward, color);
    AddStrip(piece, {1, 0, 0}, {1, Rise, kerb.height}, color, kerb.light);
    AddStrip(piece, {1, Rise, kerb.height}, {1, kerb.width, kerb.height}, color, kerb.light);
    AddStrip(piece, {1, kerb.width, kerb.height}, {1, kerb.width + Skirt, -0.1f}, Darker(color, 0.25f));
}

void LevelPaving::CloseKerb(const RoadSample& at, float side, Vector3 ahead, Color color)
{
    const RoadKerb& kerb = style.kerb;
    const auto on = [&](float out, float up) { return at.Aside(side * (at.half + out)) + Up * up; };
    Face end;
    end.corners = {on(0, -0.1f), on(0, 0), on(Rise, kerb.height), on(kerb.width, kerb.height),
                   on(kerb.width + Skirt, -0.1f)};
    if (Dot(end.Normal(), ahead) < 0)
        std::reverse(end.corners.begin(), end.corners.end());
    end.color = Darker(color, 0.1f);
    squares.Add(std::move(end), false);
}

void LevelPaving::AddBarrier(const Piece& piece)
{
    const RoadBarrier& wall = style.barrier;
    const float inner = wall.gap, outer = wall.gap + wall.thick, top = wall.height, along = piece.near.along;
    AddApron(piece, outer);
    AddStrip(piece, {1, 0, 0}, {1, inner, 0}, Darker(style.road.back().color, 0.15f));
    AddStrip(piece, {1, inner, 0}, {1, inner, top}, InTurns(piece.side < 0 ? wall.left : wall.right, along, wall.step),
             wall.light, true);
    if (wall.neon > 0)
    {
        const Color neon = piece.side < 0 ? wall.neonLeft : wall.neonRight;
        AddStrip(piece, {1, inner, top}, {1, inner + wall.neon, top}, neon, 1, true);
        if (piece.number % 2 == 0) // radius 8 m, so one lamp on every second piece is enough
            light.Add({piece.near.Aside(piece.side * (piece.near.half - 0.6f)) + Up * 1.2f, neon, 8, 0.7f});
    }
    const float striped = inner + wall.neon + wall.lip;
    if (wall.lip > 0)
        AddStrip(piece, {1, inner + wall.neon, top}, {1, striped, top}, wall.lipColor, wall.light, true);
    AddStrip(piece, {1, striped, top}, {1, outer, top}, InTurns(wall.top, along, wall.step), wall.light / 2, true);
    AddStrip(piece, {1, outer, top}, {1, outer, -0.3f}, wall.back, 0, true);
}
