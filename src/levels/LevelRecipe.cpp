#include "levels/LevelRecipe.h"
#include "engine/core/Templates.h"
#include "engine/drawing/Sun.h"
#include <stdexcept>

float OutsideOutline(const std::vector<Vector2>& outline, Vector2 place)
{
    float least = 1e9f;
    bool within = false;
    for (std::size_t i = 0; i < outline.size(); ++i)
    {
        const Vector2 a = outline[i], b = outline[(i + 1) % outline.size()], line = b - a;
        const float t = Clamp01(glm::dot(place - a, line) / std::max(1e-6f, glm::dot(line, line)));
        least = std::min(least, Length(place - a - line * t));
        if ((a.y > place.y) != (b.y > place.y) && place.x < a.x + line.x * (place.y - a.y) / line.y)
            within = !within;
    }
    return within ? -least : least;
}

float LevelArea::Outside(Vector2 place) const
{
    return outline.empty() ? Length(place - Vector2(disc.x, disc.y)) - disc.z : OutsideOutline(outline, place);
}

float LevelRecipe::OutsideAreas(Vector2 place) const
{
    float outside = 1e9f;
    for (const LevelArea& area : areas)
        outside = std::min(outside, area.Outside(place));
    return outside;
}

// Reads the file over `recipe`: fields missing in the file keep their values.
static LevelRecipe ReadOver(LevelRecipe recipe, const std::string& name)
{
    if (!ReadTable("levels/" + name + ".json", recipe))
        throw std::runtime_error(Join("level ", name, " cannot be read"));
    return recipe;
}

LevelRecipe LevelRecipe::Read(const std::string& name)
{
    const LevelRecipe recipe = ReadOver({}, name);
    if (recipe.like.empty())
        return recipe;
    const LevelRecipe original = ReadOver({}, recipe.like);
    if (!original.like.empty())
        throw std::runtime_error(
            Join(recipe.written, ": like: \"", recipe.like, "\" is itself a variation; name its original"));
    LevelRecipe variation = ReadOver(original, name);
    variation.items = original.items;
    std::ranges::copy(recipe.items, std::back_inserter(variation.items));
    return variation;
}

static const std::vector<GroundStyle>& AllGrounds()
{
    static const auto all = []
    {
        std::vector<GroundStyle> read;
        if (!ReadTable("tables/grounds.json", read))
            throw std::runtime_error("tables/grounds.json can't be read");
        return read;
    }();
    return all;
}

static std::vector<std::string_view> GroundNames()
{
    std::vector<std::string_view> names;
    for (const GroundStyle& style : AllGrounds())
        names.push_back(style.name);
    return names;
}

static std::string RoadPointProblem(const Vector4& point)
{
    const std::string problem = Within<4, 60>(point.z);
    return problem.empty() ? "" : Join("the width ", problem, " m, mostly 16");
}

GroundStyle GroundStyle::Read(const std::string& name)
{
    if (name.empty()) // the level has its own floor
        return {};
    for (const GroundStyle& style : AllGrounds())
        if (style.name == name)
            return style;
    throw std::runtime_error(Join("there is no ground \"", name, "\""));
}

DESCRIBE_RECORD(LevelItem, prop, at, yaw, scale, stretch, kind, written);
DESCRIBE_RECORD(LevelPlace, at, yaw, width, length, written);
DESCRIBE_RECORD(LevelWayPoint, at, yaw, next, written);
DESCRIBE_RECORD(LevelArea, name, disc, outline, height);
DESCRIBE_RECORD(LevelWall, line, from, to);
DESCRIBE_RECORD(LevelSpot, name, at, yaw, size, to);
DESCRIBE_RECORD(LevelGraph, name, points);
DESCRIBE_RECORD(LevelRecipe, like, lanterns, pennants, theme, ground, points, open, gap, bends, areas, walls, rock,
                clearings, startPlaces, checkPoints, wayPoints, nitroZones, spots, graphs, items, written);
DESCRIBE_CHECK(LevelRecipe, points, RoadPointProblem);
DESCRIBE_CHECK(LevelRecipe, theme, OneOf<ThemeNames>);
DESCRIBE_CHECK(LevelRecipe, ground, OneOf<GroundNames>);

DESCRIBE_RECORD(GroundShade, color, from, to, strength);
DESCRIBE_RECORD(GroundDunes, from, to, grain, height);
DESCRIBE_RECORD(GroundRock, steps, clear, atLandmark);
DESCRIBE_RECORD(RoadBand, from, color);
DESCRIBE_RECORD(RoadLine, inset, at, width, colors, on, off);
DESCRIBE_RECORD(RoadKerb, width, height, left, right, step, light, bendsOnly);
DESCRIBE_RECORD(RoadBarrier, gap, height, thick, top, left, right, back, step, neonLeft, neonRight, neon, light,
                lipColor, lip);
DESCRIBE_RECORD(GroundBank, outside, height);
DESCRIBE_RECORD(GroundStrewn, prop, every, within, turned);
DESCRIBE_RECORD(GroundPatch, color, mirrored, alpha, every, radius, atEdge, water);
DESCRIBE_RECORD(GroundRing, middle, inner, outer);
DESCRIBE_RECORD(GroundPool, color, strength, from, to, at);
DESCRIBE_RECORD(GroundStyle, name, cell, slabs, floor, beyond, dunes, rock, wall, road, bands, joint, jointColor, lines,
                kerb, barrier, banks, pools, rings, ringColor, ringAlpha, patches, strewn, paint, paintAlpha, crossings,
                gloss, soaked, skid, chevron, skidAlpha, chevronAlpha);
