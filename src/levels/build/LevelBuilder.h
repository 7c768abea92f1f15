#pragma once
#include "levels/LevelData.h"

// Makes of a recipe what is seen, driven on and hit. Done once, when the data is built.
LevelData BuildLevel(const std::string& name, RecipeBook& models);
