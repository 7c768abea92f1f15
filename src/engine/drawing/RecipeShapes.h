#pragma once
// The shapes that models are made of, each around its own origin.
#include "engine/maths/Maths.h"
#include <string>
#include <vector>

struct ShapeFace
{
    std::vector<Vector3> corners; // clockwise seen from outside
    std::string side;             // top, front, lower ...; for a lathe the number of the band, from "0"
};
using ShapeFaces = std::vector<ShapeFace>;

struct BoxShape // its origin is the center of its underside
{
    Vector3 size{1, 1, 1};
    Vector2 top{1, 1};   // scale of the upper face in x and z
    Vector2 shift{0, 0}; // offset of the upper face in x and z
    float bevel = 0;
    bool underside = false;
    ShapeFaces Build() const;
};

struct PrismShape
{
    std::vector<Vector2> profile;
    // Axis of extrusion. z: the profile is (x, y). x: it is (z, y), a side view. y: it is (x, z), a plan. Plans are
    // extruded upward from 0, and the others are centered.
    char along = 'z';
    float depth = 1;
    float bevel = 0; // metres, at both ends; a plan only has it at the top
    bool underside = false;
    ShapeFaces Build() const;
};

struct LatheShape // a profile rotated about the y axis
{
    std::vector<Vector2> profile; // radius and height; faces point outward if the profile goes upward
    int sides = 8;
    float first = 0; // angle of the first corner in degrees, from +z toward +x
    bool closed = false;
    ShapeFaces Build() const;
};

struct LoftSection // cross-section with six corners, symmetrical
{
    float z = 0;
    float bottom = 0, waist = 0, top = 0;       // heights
    float atBottom = 0, atWaist = 0, atTop = 0; // half widths
};

struct LoftShape
{
    std::vector<LoftSection> sections; // from nose to tail
    bool underside = false;
    ShapeFaces Build() const;
};
