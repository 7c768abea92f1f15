#pragma once
#include "engine/drawing/Theme.h"
#include "levels/build/LevelGround.h"

// Permanent marks on the ground and glows in the air: tyre tracks, painted arrows, puddles, light of lamps, and
// reflections on wet ground.
class LevelMarks
{
public:
    LevelMarks(const LevelRecipe& recipe, const GroundStyle& style, const LevelRoad& road, const LevelGround& ground,
               const Theme& theme)
        : recipe(recipe), style(style), road(road), ground(ground), theme(theme)
    {
    }

    void AddRoad(); // marks of the road and the ground, such as tyre tracks and puddles
    void Add(const Mark& mark, const Matrix4& place); // adds a mark of a prop
    void AddReflection(const Face& glowing);
    void AddGleam(const Lamp& lamp);                     // reflection of a lamp on wet road
    void AddShadow(const std::vector<Vector3>& corners); // shadow of a small object, approximated by its convex hull
    MarkMesh Finish();

private:
    struct Tint
    {
        std::uint8_t parts[4];
    };
    static Tint Cover(const Color& color, float alpha);
    Tint Light(const Color& color, float strength) const;
    std::uint32_t Corner(Vector3 at, Tint tint);
    void Fan(std::uint32_t first, std::uint32_t count);
    void Quad(const Vector3 (&corners)[4], const Tint (&tints)[4]);
    void SoftDisc(Vector3 at, Vector3 right, Vector3 forward, Tint middle);
    void Chevron(Vector3 tip, Vector3 forward, float width, float depth, float thick, Tint tint);
    void AddStroke(Vector3 from, float width, float length, Tint tint);
    void AddNeonGleams();
    void AddTracks(float bend, float wide, float from, float to);
    void AddPatches(const GroundPatch& patch, int kind);
    void AddPatch(const GroundPatch& patch, Vector3 middle, Vector3 longer, Vector3 right, int number);
    void AddGrid();
    void AddCrossings();
    void Stripe(const RoadSample& at, float aside, float ahead, float width, float length, Tint tint);

    const LevelRecipe& recipe;
    const GroundStyle& style;
    const LevelRoad& road;
    const LevelGround& ground;
    const Theme& theme;
    MarkMesh mesh;
};
