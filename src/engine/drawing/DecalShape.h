#pragma once
#include "engine/drawing/Recipe.h"

// A picture of the interface as flat faces, to lie on a car: one metre wide, its upper edge toward the nose. Its first
// tone takes the paint, its second one the car's second accent.
Faces BuildDecal(const std::string& icon);
