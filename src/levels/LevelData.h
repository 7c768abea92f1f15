#pragma once
// A built level, as the data tool writes it and the game reads it at loading.
#include "levels/LevelRecipe.h"

struct LooseProp // has a body and a picture of its own
{
    std::string model;
    Vector3 at{0, 0, 0};
    float yaw = 0;
    Vector3 scale{1, 1, 1};
    Touch touch = Touch::nothing; // nothing: the game moves it
    SolidBox box;                 // around it, unscaled
};

struct LevelData
{
    std::string theme;
    std::vector<Mesh> squares; // of 16 m
    MarkMesh marks;

    std::vector<Vector3> ground; // what wheels feel
    std::vector<std::uint32_t> groundCorners;
    std::vector<SolidBox> walls;  // their faces meet in their corners
    std::vector<SolidBox> solids; // props that stand firm
    std::vector<LooseProp> loose;

    std::vector<LevelPlace> startPlaces, checkPoints, nitroZones;
    std::vector<LevelSpot> spots;
    std::vector<LevelGraph> graphs; // the first one is for all bots
    std::vector<LevelItem> pickUps;
    std::vector<LevelItem> effects; // templates of steam and the like

    std::string ToBytes();
    bool FromBytes(std::string_view bytes);            // false for a file of another version, or a damaged one
    static std::string File(const std::string& level); // below data/
};
