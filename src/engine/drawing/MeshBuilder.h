#pragma once
// From faces to what is drawn. Shade is worked out once, when the data is built: never while somebody waits.
#include "engine/drawing/Recipe.h"

// Darkens the corners of faces where something is close in front of them. Only those within `faces` get shade;
// `around` stands in the way too. The ground counts as half an obstacle.
void ShadeCorners(Faces& faces, const Faces& around = {}, float ground = 0);

// Props stand firmly when they are darker at their foot.
void ShadeFeet(Faces& faces, float ground = 0);

struct Corners3
{
    int a, b, c;
};
std::vector<Corners3> Triangulate(const std::vector<Vector3>& outline); // hollow outlines too

// A model's largest triangles come first; only those that are seen in a shadow cast one.
Mesh BuildModel(std::string name, const Faces& faces);

// A square of a level: what casts shadows, then what only receives them: ledges, and the ground.
Mesh BuildSquare(std::string name, const Faces& casting, const Faces& receiving, const Faces& ledges = {});
