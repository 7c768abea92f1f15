#pragma once
// A built level, as it is stored beside the other data and read at loading.
#include "modes/LevelRecipe.h"

struct LooseProp // has a body and a picture of its own
{
    std::string model;
    Vector3 at{0, 0, 0};
    float yaw = 0, scale = 1;
    Touch touch = Touch::nothing;
};

struct LevelData
{
    std::vector<Mesh> squares; // of 16 m
    MarkMesh marks;

    std::vector<Vector3> ground; // what wheels feel
    std::vector<std::uint32_t> groundCorners;
    std::vector<SolidBox> walls;  // their faces meet in their corners
    std::vector<SolidBox> solids; // props that stand firm
    std::vector<LooseProp> loose;
};
