#pragma once
// A built level: written by the data tool at build time, loaded by the game.
#include "levels/LevelRecipe.h"

// A prop with its own object in the scene, because it can move, break, explode or burn.
struct DynamicProp
{
    std::string model;
    Vector3 at{0, 0, 0};
    float yaw = 0;
    Vector3 scale{1, 1, 1};
    Touch touch = Touch::nothing; // `nothing` for gates, which the game animates
    SolidBox box;                 // collision box, unscaled
};

struct LevelData
{
    std::string theme;
    std::vector<Mesh> squares; // meshes of 16 m squares
    MarkMesh marks;

    // Triangles that cars drive on.
    std::vector<Vector3> ground;
    std::vector<std::uint32_t> groundCorners;
    std::vector<SolidBox> walls;  // invisible; neighbouring walls meet exactly at their inner corners
    std::vector<SolidBox> solids; // boxes of static props
    std::vector<DynamicProp> props;

    std::vector<LevelPlace> startPlaces, checkPoints, nitroZones;
    std::vector<LevelSpot> spots;
    std::vector<LevelGraph> graphs; // the first one is for all bots without roads of their own
    std::vector<LevelItem> pickUps;
    std::vector<LevelItem> effects; // effect templates, such as steam

    std::string ToBytes();
    bool FromBytes(std::string_view bytes);            // returns false if the file is damaged or has another version
    static std::string File(const std::string& level); // path relative to data/
};
