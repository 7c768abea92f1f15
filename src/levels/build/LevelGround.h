#pragma once
// The terrain of a level: its height, its rocks and its faces.
#include "levels/build/LevelRoad.h"
#include "levels/LevelRecipe.h"

float Noise(Vector2 at, float grain); // 0 to 1; smooth, and the same on every machine
float Chance(int x, int y, int kind); // random but fixed value for a grid cell, 0 to 1
// Cuts a face along a grid. Fog, lamp light and the vignette are computed per vertex, so the vertices of a floor must
// not be far apart.
Faces CutIntoCells(const Face& face, float size);

class LevelGround
{
public:
    // `clearings` are places without high rock: x, z, radius.
    LevelGround(const LevelRecipe& recipe, const GroundStyle& style, const LevelRoad& road,
                std::vector<Vector3> clearings);

    struct Built
    {
        Faces cliffs, ledges, floor;
    };
    Built Build() const;
    float Outside(Vector2 place) const;         // metres from the nearest road or open ground, negative inside
    float HeightAt(Vector2 place) const;        // height for placing a prop, including rock
    bool IsUnpaved(const RoadSample& at) const; // true on open ground and in gaps of the road

    // Returns up to one random place per grid square of size `every`, at least `fromEdge` metres inside the edge. Only
    // for levels without a road; empty otherwise.
    std::vector<Vector3> PlacesInArena(float every, float fromEdge, int kind) const;

    struct Corner
    {
        Vector3 at;
        float value; // decides where a piece is cut; usually MaxRockHeight
    };
    using Piece = std::vector<Corner>;

private:
    struct Spot
    {
        RoadNearness road;
        float outside = 0;       // distance from road and open ground, metres
        float besideRoad = 1e9f; // distance from the kerb or barrier of a paved road, metres
        float height = 0;
    };
    Spot Look(Vector2 place) const;
    bool IsOpenGround(const RoadSample& at) const;
    bool IsSeen(Vector2 place) const; // true if the camera can see this place from anywhere cars drive
    float BaseHeight(Vector2 place, const Spot& spot) const;
    float MaxRockHeight(Vector2 place, const Spot& spot) const; // limit for the height of rock
    float BeforeRoad(Vector2 place) const; // 1: between the camera and the road, 0: beside or behind the road
    float RockHeightBehindLines(Vector2 place) const;

    // A vertex of the terrain grid.
    struct Point
    {
        Vector3 at{0, 0, 0};
        float maxRockHeight = 0, besideRoad = 0;
        bool seen = false, covered = false; // `covered`: hidden below the road
    };
    Point MakePoint(Vector2 at, int x, int y) const;
    void AddTriangle(const std::array<const Point*, 3>& corners, int x, int y, Built& built) const;
    void AddTop(const Piece& piece, int step, int x, int y, Faces& to) const;
    Face Upright(Vector3 from, Vector3 to, int step, int x, int y) const;
    void AddInnerLedge(const Piece& rock, int step, Faces& cliffs) const;
    float TerrainRoughness(Vector2 place) const; // 0 in a clearing, so that props stand on level ground; 1 elsewhere
    Color LedgeColor(const Piece& piece, int step, const Color& rock, const Color& sand, float beforeRoad) const;
    void BuildBanks(Faces& floor) const;
    Vector3 BankPoint(int sample, int bank, float side) const;
    Color FloorColor(Vector2 place, float outside, int x, int y) const;
    Color RockColor(int step, float vary, int x, int y, int kind) const;

    const LevelRecipe& recipe;
    const GroundStyle& style;
    const LevelRoad& road;
    std::vector<Vector3> clearings;
    std::vector<Vector3> driven; // x, z, radius: samples of where cars can drive, to find the visible ground
    float verge = 0;             // width of the kerb beside the road, or of the barrier and the gap before it
};
