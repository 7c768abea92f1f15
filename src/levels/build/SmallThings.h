#pragma once
#include "engine/drawing/Recipe.h"

// Small parts of a prop, such as stones or tufts of grass. They are too small for the level's shadow map and get a
// simple shadow from LevelMarks::AddShadow instead.
struct SmallThing
{
    std::vector<std::size_t> faces; // indexes into the faces passed to FindSmallThings
    std::vector<Vector3> corners;
};
std::vector<SmallThing> FindSmallThings(const Faces& faces, float ground);
