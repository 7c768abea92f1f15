#include "modes/LevelSolids.h"
#include "engine/drawing/MeshBuilder.h"

namespace
{
constexpr float WallLength = 10, WallThickness = 2; // thick enough for the fastest car
constexpr float WallFrom = -2, WallTo = 6;          // from the road: nobody jumps over them
constexpr float BehindWalls = 2;                    // the ground goes on for so much
constexpr float OpenCell = 20;

void AddTriangle(LevelData& level, Vector3 a, Vector3 b, Vector3 c)
{
    for (const Vector3& corner : {a, b, c})
    {
        level.groundCorners.push_back(std::uint32_t(level.ground.size()));
        level.ground.push_back(corner);
    }
}

void AddQuad(LevelData& level, Vector3 nearLeft, Vector3 nearRight, Vector3 farRight, Vector3 farLeft)
{
    AddTriangle(level, nearLeft, farLeft, farRight);
    AddTriangle(level, nearLeft, farRight, nearRight);
}

float Reach(const RoadSample& at, float side, float wanted) // in a tight bend the inner sides would fold over
{
    const float turn = at.bend * side * ToRadians;
    return turn > 0 ? std::min(wanted, std::max(0.f, 1 / turn - at.half - 0.5f)) : wanted;
}

// A line of walls; `outward` tells on which side of the line from a to b the boxes lie: 1 right, -1 left.
void AddWalls(LevelData& level, const std::vector<Vector3>& corners, bool closed, float outward, float from, float to)
{
    for (std::size_t i = 0; i + (closed ? 0 : 1) < corners.size(); ++i)
    {
        const Vector3 a = corners[i], b = corners[(i + 1) % corners.size()];
        const Vector3 along = Flat(b - a);
        if (Length(along) < 0.05f)
            continue;
        const Vector3 right = Normalized(Vector3(along.z, 0, -along.x));
        const float floor = std::min(a.y, b.y) + from, top = std::max(a.y, b.y) + to;
        Vector3 middle = (a + b) * 0.5f + right * (outward * WallThickness / 2);
        middle.y = (floor + top) / 2;
        level.walls.push_back({middle, {WallThickness, top - floor, Length(along)}, Heading(along)});
    }
}

std::vector<Vector3> EvenSteps(const std::vector<Vector3>& line, bool closed)
{
    std::vector<float> along{0};
    for (std::size_t i = 1; i < line.size() + (closed ? 1 : 0); ++i)
        along.push_back(along.back() + Length(Flat(line[i % line.size()] - line[i - 1])));
    const int count = std::max(closed ? 3 : 1, int(std::lround(along.back() / WallLength)));
    std::vector<Vector3> corners;
    std::size_t piece = 0;
    for (int i = 0; i < count + (closed ? 0 : 1); ++i)
    {
        const float wanted = along.back() * float(i) / float(count);
        while (piece + 2 < along.size() && along[piece + 1] < wanted)
            ++piece;
        corners.push_back(
            Lerp(line[piece], line[(piece + 1) % line.size()], InverseLerp(along[piece], along[piece + 1], wanted)));
    }
    return corners;
}
} // namespace

void AddDrivenFace(const Face& face, LevelData& level)
{
    for (const Corners3& t : Triangulate(face.corners))
        AddTriangle(level, face.corners[std::size_t(t.a)], face.corners[std::size_t(t.b)],
                    face.corners[std::size_t(t.c)]);
}

void BuildDrivenGround(const LevelRecipe& recipe, const GroundDress& dress, const LevelRoad& road, LevelData& level)
{
    for (int i = 0; i < road.PieceCount(); ++i)
    {
        const RoadSample &a = road.Samples()[std::size_t(i)], &b = road.Next(i);
        if (a.along >= recipe.gap.x && a.along < recipe.gap.y)
            continue;
        const float wanted = dress.wall + BehindWalls;
        const auto edge = [&](const RoadSample& s, float side)
        { return s.Aside(side * (s.half + Reach(s, side, wanted))); };
        AddQuad(level, edge(a, -1), a.at, b.at, edge(b, -1));
        AddQuad(level, a.at, edge(a, 1), edge(b, 1), b.at);
    }
    Vector2 low(1e9f), high(-1e9f);
    for (const LevelArea& area : recipe.areas)
    {
        const Vector2 middle{area.disc.x, area.disc.y};
        if (area.outline.empty())
            low = glm::min(low, middle - area.disc.z), high = glm::max(high, middle + area.disc.z);
        for (const Vector2& corner : area.outline)
            low = glm::min(low, corner), high = glm::max(high, corner);
        low -= BehindWalls + 6; // to walls of any kind
        high += BehindWalls + 6;
        for (float z = low.y; z < high.y; z += OpenCell)
            for (float x = low.x; x < high.x; x += OpenCell)
            {
                const float right = std::min(x + OpenCell, high.x), far = std::min(z + OpenCell, high.y);
                AddQuad(level, {x, 0, z}, {right, 0, z}, {right, 0, far}, {x, 0, far});
            }
        low = Vector2(1e9f), high = Vector2(-1e9f);
    }
}

void BuildWalls(const LevelRecipe& recipe, const GroundDress& dress, const LevelRoad& road, LevelData& level)
{
    if (recipe.walls.empty()) // a plain road has them along both sides
        for (const float side : {-1.f, 1.f})
        {
            std::vector<Vector3> line;
            for (const RoadSample& sample : road.Samples())
            {
                const Vector3 at = sample.Aside(side * (sample.half + dress.wall));
                if (road.Nearest({at.x, at.z}).outside > dress.wall - 0.2f) // not where a tight bend folds it over
                    line.push_back(at);
            }
            if (line.size() > 1)
                AddWalls(level, EvenSteps(line, !road.IsOpen()), !road.IsOpen(), side, WallFrom, WallTo);
        }
    for (const LevelWall& wall : recipe.walls)
    {
        std::vector<Vector3> corners;
        float area = 0;
        for (std::size_t i = 0; i < wall.line.size(); ++i)
        {
            const Vector2 a = wall.line[i], b = wall.line[(i + 1) % wall.line.size()];
            area += a.x * b.y - b.x * a.y;
            corners.push_back({a.x, 0, a.y});
        }
        // Outside lies right of a line that runs to the left around its middle.
        AddWalls(level, corners, corners.size() > 2, area > 0 ? 1.f : -1.f, wall.from, wall.to);
    }
}
