#pragma once
// What a race needs beside a road, and a last look at what would spoil it.
#include "levels/build/LevelRoad.h"
#include "levels/LevelRecipe.h"

// What a recipe leaves out stands where it belongs: way points every 10 m and, as a ring of road without open ground is
// a race track, checkpoints every 70 m and start places in a grid before the line.
void AddRacePlaces(LevelRecipe& recipe, const LevelRoad& road);

// Logs each mistake with its line; how many there were.
int CheckPlaces(const LevelRecipe& recipe, const LevelRoad& road, const std::vector<std::string>& models);
