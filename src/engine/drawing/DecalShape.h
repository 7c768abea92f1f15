#pragma once
#include "engine/drawing/Recipe.h"

// Builds a flat decal for cars from an icon: one metre wide, with the top of the icon toward the front of the car. The
// icon's first tone takes the paint color, the second one accent2.
Faces BuildDecal(const std::string& icon);
