#pragma once
#include "levels/build/LevelRoad.h"
#include "levels/LevelData.h"

// The drivable ground: the road, including a strip behind its walls, and open ground.
void BuildDrivenGround(const LevelRecipe& recipe, const GroundStyle& style, const LevelRoad& road, LevelData& level);
void AddDrivenFace(const Face& face, LevelData& level); // a face of a ramp

// Builds the invisible walls: boxes along both sides of the road, or along the recipe's own lines. Their inner faces
// must meet exactly at the corners: cars sliding along the wall would get caught on a gap or an edge.
void BuildWalls(const LevelRecipe& recipe, const GroundStyle& style, const LevelRoad& road, LevelData& level);
