#pragma once
// The ground beside a level's road: how high it lies, where rock stands, and its faces.
#include "levels/build/LevelRoad.h"
#include "levels/LevelRecipe.h"

float Noise(Vector2 at, float grain); // 0 to 1, smooth, the same on every machine
float Chance(int x, int y, int kind); // 0 to 1, for one cell
// Air, lamps and the dark edge of the picture are worked out at corners: a floor must not have them far apart.
Faces CutIntoCells(const Face& face, float size);

class LevelGround
{
public:
    // Rock keeps away from these: x, z, radius.
    LevelGround(const LevelRecipe& recipe, const GroundDress& dress, const LevelRoad& road,
                std::vector<Vector3> clearings);

    struct Built
    {
        Faces cliffs, ledges, floor;
    };
    Built Build() const;
    float Outside(Vector2 place) const;         // metres beyond road and open ground, negative on them
    float HeightAt(Vector2 place) const;        // of what a thing stands on there, on top of the rock
    bool IsUnpaved(const RoadSample& at) const; // open ground, or a gap

    // One in each square of that size, so far from the edge; none in a level with a road.
    std::vector<Vector3> PlacesInArena(float every, float fromEdge, int kind) const;

    struct Corner
    {
        Vector3 at;
        float room; // for rock
    };
    using Piece = std::vector<Corner>;

private:
    struct Spot
    {
        RoadNearness road;
        float outside = 0;       // metres beyond road and open ground
        float besideRoad = 1e9f; // metres beyond what is built along a road that is seen
        float height = 0;
    };
    Spot Look(Vector2 place) const;
    bool IsOpenGround(const RoadSample& at) const;
    bool IsSeen(Vector2 place) const; // by the camera, from somewhere where one drives
    float BaseHeight(Vector2 place, const Spot& spot) const;
    float RoomForRock(Vector2 place, const Spot& spot) const; // how high it may stand
    float BeforeRoad(Vector2 place) const; // 1: between the camera and the road, 0: beside it or behind
    float RoomBehindLines(Vector2 place) const;

    struct Point // of the net that the ground is
    {
        Vector3 at{0, 0, 0};
        float room = 0, besideRoad = 0;
        bool seen = false, covered = false; // by the road
    };
    Point MakePoint(Vector2 at, int x, int y) const;
    void AddTriangle(const std::array<const Point*, 3>& corners, int x, int y, Built& built) const;
    void AddTop(const Piece& piece, int step, int x, int y, Faces& to) const;
    Face Upright(Vector3 from, Vector3 to, int step, int x, int y) const;
    void AddInnerLedge(const Piece& rock, int step, Faces& cliffs) const;
    float Wildness(Vector2 place) const; // 0 in a clearing: what stands there stands on level ground
    void BuildBanks(Faces& floor) const;
    Color FloorColor(Vector2 place, float outside, int x, int y) const;
    Color RockColor(int step, float vary, int x, int y, int kind) const;

    const LevelRecipe& recipe;
    const GroundDress& dress;
    const LevelRoad& road;
    std::vector<Vector3> clearings;
    std::vector<Vector3> driven; // places from which the ground is seen, and how far cars leave them
    float verge = 0;             // what is built beside the road
};
