#pragma once
// Builds meshes from faces. Ambient occlusion is baked when the data is built, never at run time.
#include "engine/drawing/Recipe.h"

// Bakes ambient occlusion into the corners of `faces`. They are occluded by the faces themselves, by `around`, and at
// half strength by the ground at height 0.
void ShadeCorners(Faces& faces, const Faces& around);

// Darkens props toward the ground, so that they seem to stand firmly on it.
void ShadeFeet(Faces& faces, float ground = 0);

struct Corners3
{
    int a, b, c;
};
std::vector<Corners3> Triangulate(const std::vector<Vector3>& outline); // concave outlines too

// Builds the mesh of a model, with its largest triangles first. Only triangles that are large enough to notice cast a
// shadow.
Mesh BuildModel(std::string name, const Faces& faces);

// Builds a square of a level: first the faces that cast shadows, then the ledges, then all other faces.
Mesh BuildSquare(std::string name, const Faces& casting, const Faces& receiving, const Faces& ledges = {});
