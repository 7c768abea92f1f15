#pragma once
// Generates the places that a race needs, and validates a level.
#include "levels/build/LevelRoad.h"
#include "levels/LevelRecipe.h"

// Adds what the recipe doesn't define: way points about every 10 m and, for race tracks, checkpoints about every 70 m
// and a starting grid behind the line. A race track is a closed road without open ground.
void AddRacePlaces(LevelRecipe& recipe, const LevelRoad& road);

// Logs each mistake with its line, and returns the number of mistakes.
int CheckPlaces(const LevelRecipe& recipe, const LevelRoad& road, const std::vector<std::string>& models);
