#pragma once
#include "levels/build/LevelGround.h"
#include "levels/build/LevelLight.h"
#include "levels/build/LevelSquares.h"

// Generates the road's surface, painted lines, kerbs and visible walls.
class LevelPaving
{
public:
    LevelPaving(const GroundStyle& style, const LevelRoad& road, const LevelGround& ground, LevelSquares& squares,
                LevelLight& light)
        : style(style), road(road), ground(ground), squares(squares), light(light)
    {
    }
    void Build();

private:
    // About 2 m of one side of the road.
    struct Piece
    {
        const RoadSample &near, &far;
        float side; // 1: right, -1: left
        int number; // index along the road
    };
    // A position in the road's cross-section.
    struct CrossSectionPoint
    {
        float share = 1; // 0: centre of the road, 1: edge
        float out = 0;   // metres further outwards
        float up = 0;
    };
    void AddStrip(const Piece& piece, CrossSectionPoint from, CrossSectionPoint to, Color color, float ownLight = 0,
                  bool casts = false);

    void AddSurface(const Piece& piece);
    void AddLine(const Piece& piece, const RoadLine& line);
    void AddKerb(const Piece& piece);
    void CloseKerb(const RoadSample& at, float side, Vector3 ahead, Color color);
    void AddApron(const Piece& piece, float outside);
    bool HasKerb(const RoadSample& at) const;
    void AddBarrier(const Piece& piece);
    bool IsBend(const RoadSample& at) const;

    const GroundStyle& style;
    const LevelRoad& road;
    const LevelGround& ground;
    LevelSquares& squares;
    LevelLight& light;
};
