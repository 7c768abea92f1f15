#pragma once
#include "levels/build/LevelRoad.h"
#include "levels/LevelData.h"

// What wheels feel: the road out to its walls, and open ground.
void BuildDrivenGround(const LevelRecipe& recipe, const GroundDress& dress, const LevelRoad& road, LevelData& level);
void AddDrivenFace(const Face& face, LevelData& level); // of a ramp

// Boxes of some 10 m, end to end along both sides of the road and along the recipe's own lines. Their inner faces meet
// in their corners: a gap or an edge there would catch a car that slides along.
void BuildWalls(const LevelRecipe& recipe, const GroundDress& dress, const LevelRoad& road, LevelData& level);
