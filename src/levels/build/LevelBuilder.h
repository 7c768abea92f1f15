#pragma once
#include "levels/LevelData.h"

// Generates a level from its recipe: meshes, drivable ground and walls. Runs when the data is built, not in the game.
LevelData BuildLevel(const std::string& name, RecipeBook& models);
