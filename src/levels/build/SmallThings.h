#pragma once
#include "engine/drawing/Recipe.h"

// Stones, tufts and the like of a prop: too low for the picture that the shadows of a level are drawn into.
struct SmallThing
{
    std::vector<std::size_t> faces; // of those that were looked through
    std::vector<Vector3> corners;
};
std::vector<SmallThing> FindSmallThings(const Faces& faces, float ground);
