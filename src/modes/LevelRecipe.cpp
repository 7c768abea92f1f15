#include "modes/LevelRecipe.h"
#include "engine/core/Templates.h"
#include <stdexcept>

LevelRecipe LevelRecipe::Read(const std::string& name)
{
    LevelRecipe recipe;
    if (!ReadTable("levels/" + name + ".json", recipe))
        throw std::runtime_error(Join("level ", name, " cannot be read"));
    return recipe;
}

GroundDress GroundDress::Read(const std::string& name)
{
    std::vector<GroundDress> all;
    if (!ReadTable("tables/grounds.json", all))
        throw std::runtime_error("the kinds of ground cannot be read");
    for (GroundDress& dress : all)
        if (dress.name == name)
            return dress;
    throw std::runtime_error(Join("there is no ground \"", name, "\""));
}

DESCRIBE_RECORD(LevelItem, prop, at, yaw, scale, stretch, kind);
DESCRIBE_RECORD(LevelPlace, at, yaw, width, length);
DESCRIBE_RECORD(LevelWayPoint, at, yaw, next);
DESCRIBE_RECORD(LevelJump, from, to, middle, halfWidth);
DESCRIBE_RECORD(LevelArea, name, disc, outline);
DESCRIBE_RECORD(LevelWall, line, from, to);
DESCRIBE_RECORD(LevelRecipe, name, theme, ground, points, open, gap, jumps, bends, areas, walls, rock, startPlaces,
                checkPoints, wayPoints, nitroZones, items);

DESCRIBE_RECORD(GroundShade, color, from, to, strength);
DESCRIBE_RECORD(GroundDunes, from, to, grain, height);
DESCRIBE_RECORD(GroundRock, steps, clear, atLandmark);
DESCRIBE_RECORD(RoadBand, from, color);
DESCRIBE_RECORD(RoadLine, inset, at, width, colors, on, off);
DESCRIBE_RECORD(RoadKerb, width, height, left, right, step, bendsOnly);
DESCRIBE_RECORD(RoadBarrier, gap, height, thick, top, left, right, back, step, neonLeft, neonRight, neon, light);
DESCRIBE_RECORD(GroundBank, outside, height);
DESCRIBE_RECORD(GroundRing, middle, inner, outer);
DESCRIBE_RECORD(GroundDress, name, cell, slabs, floor, beyond, dunes, rock, wall, road, bands, joint, jointColor, lines,
                kerb, barrier, pennants, banks, rings, ringColor, ringAlpha, puddles, puddleColor, gloss, skid, chevron,
                skidAlpha, chevronAlpha);
