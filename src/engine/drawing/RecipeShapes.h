#pragma once
// The five shapes that models are made of, each around its own origin.
#include "engine/maths/Maths.h"
#include <string>
#include <vector>

struct ShapeFace
{
    std::vector<Vector3> corners; // clockwise seen from outside
    std::string side;             // top, front, lower ...; a lathe's bands count from "0"
};
using ShapeFaces = std::vector<ShapeFace>;

struct BoxShape // its origin is the middle of its underside
{
    Vector3 size{1, 1, 1};
    Vector2 top{1, 1};   // scales the upper face, across and along
    Vector2 shift{0, 0}; // moves the upper face
    float bevel = 0;
    bool underside = false;
    ShapeFaces Build() const;
};

struct PrismShape
{
    std::vector<Vector2> profile;
    char along = 'z'; // z: points are (x, y), centred. x: a side view (z, y), centred. y: a plan (x, z), rising from 0
    float depth = 1;
    float bevel = 0; // both ends; a plan has it only above
    bool underside = false;
    ShapeFaces Build() const;
};

struct LatheShape // turned about y
{
    std::vector<Vector2> profile; // radius, height; upward it looks outward
    int sides = 8;
    float first = 0; // degrees of the first corner from +z toward +x
    bool closed = false;
    ShapeFaces Build() const;
};

struct LoftSection // six corners, the same on both sides
{
    float z = 0, bottom = 0, waist = 0, top = 0; // heights
    float atBottom = 0, atWaist = 0, atTop = 0;  // half widths
};

struct LoftShape
{
    std::vector<LoftSection> sections; // from nose to tail
    bool underside = false;
    ShapeFaces Build() const;
};
