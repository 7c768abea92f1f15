#include "levels/build/LevelSolids.h"
#include "engine/drawing/MeshBuilder.h"

namespace
{
constexpr float WallLength = 11, WallThickness = 2; // metres; thick enough to stop the fastest car
constexpr float WallFrom = -2, WallTo = 6;          // metres above the road; too high to jump over
constexpr float BehindWalls = 2;                    // metres of ground behind the walls
constexpr float PitRim = 0.8f;                      // metres that a gap in the road extends beyond the road's edges
constexpr float OpenCell = 20, AroundAreas = 8;     // metres; goals and walls are slightly outside the areas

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

// Limits the width on the inner side of tight bends, where the ground would overlap itself.
float Reach(const RoadSample& at, float side, float wanted)
{
    const float turn = at.bend * side * ToRadians;
    return turn > 0 ? std::min(wanted, std::max(0.f, 1 / turn - at.half - 0.5f)) : wanted;
}

// Builds walls along a line. `outward` is the side of the line (from a to b) on which the boxes are: 1 right, -1 left.
template <class IsDriven>
void AddWalls(LevelData& level, const std::vector<Vector3>& corners, bool closed, float outward, float from, float to,
              IsDriven isDriven)
{
    for (std::size_t i = 0; i + (closed ? 0 : 1) < corners.size(); ++i)
    {
        const Vector3 a = corners[i], b = corners[(i + 1) % corners.size()];
        const Vector3 along = Flat(b - a);
        if (Length(along) < 0.05f)
            continue;
        const Vector3 right = Normalized(Vector3(along.z, 0, -along.x));
        const float floor = std::min(a.y, b.y) + from, top = std::max(a.y, b.y) + to;
        // Walls overlap behind each corner. Otherwise a pointed car nose could get stuck in the gap between them.
        constexpr float Behind = 1;
        const Vector3 ahead = Normalized(along) * Behind, face = right * (outward * 0.1f);
        const auto reach = [&](Vector3 end) { return isDriven(Vector2(end.x, end.z)) ? 0.f : Behind; };
        const float before = reach(a - ahead + face), after = reach(b + ahead + face);
        Vector3 middle = (a + b + ahead * (after - before)) * 0.5f + right * (outward * WallThickness / 2);
        middle.y = (floor + top) / 2;
        level.walls.push_back({middle, {WallThickness, top - floor, Length(along) + before + after}, Heading(along)});
    }
}

// True if a straight wall between two points of a line stays close to the line in between.
bool StaysClose(const std::vector<Vector3>& line, std::size_t from, std::size_t to, float outward)
{
    // Tolerances in metres. The one towards the road is larger, which makes the walls on the outside of bends longer:
    // cars would get stuck on short ones.
    constexpr float Behind = 0.3f, InFront = 0.6f;
    const Vector3 a = line[from], along = Normalized(Flat(line[to % line.size()] - a));
    const Vector3 out = Vector3(along.z, 0, -along.x) * outward;
    for (std::size_t i = from + 1; i < to; ++i)
    {
        const float beyond = Dot(line[i] - a, out);
        if (beyond < -Behind || beyond > InFront)
            return false;
    }
    return true;
}

std::vector<Vector3> WallCorners(const std::vector<Vector3>& line, bool closed, float outward)
{
    const std::size_t end = closed ? line.size() : line.size() - 1; // wraps to the first point if closed
    std::vector<Vector3> corners{line.front()};
    for (std::size_t from = 0; from < end;)
    {
        std::size_t to = from + 1;
        float length = Length(Flat(line[to % line.size()] - line[from]));
        while (to < end && StaysClose(line, from, to + 1, outward))
        {
            length += Length(Flat(line[(to + 1) % line.size()] - line[to]));
            if (length > WallLength)
                break;
            ++to;
        }
        corners.push_back(line[to % line.size()]);
        from = to;
    }
    if (closed)
        corners.pop_back();
    return corners;
}
// Adds ground in the gaps between the road, open ground and the walls.
void FillBetweenWalls(const LevelRecipe& recipe, const LevelRoad& road, LevelData& level)
{
    constexpr float Cell = 6;
    Vector2 low(1e9f), high(-1e9f);
    for (const LevelWall& wall : recipe.walls)
        for (const Vector2& corner : wall.line)
            low = glm::min(low, corner), high = glm::max(high, corner);
    for (float z = low.y; z < high.y; z += Cell)
        for (float x = low.x; x < high.x; x += Cell)
        {
            const Vector2 middle{x + Cell / 2, z + Cell / 2};
            bool within = false;
            float toWall = 1e9f;
            for (const LevelWall& wall : recipe.walls)
            {
                const float outside = OutsideOutline(wall.line, middle);
                within ^= outside < 0;
                toWall = std::min(toWall, std::abs(outside));
            }
            const RoadNearness near = road.Nearest(middle);
            const bool pit =
                near.along > recipe.gap.x - Cell && near.along < recipe.gap.y + Cell && near.outside < Cell;
            if ((within || toWall < Cell) && !pit && std::min(near.outside, recipe.OutsideAreas(middle)) > -Cell)
                AddQuad(level, {x, 0, z}, {x + Cell, 0, z}, {x + Cell, 0, z + Cell}, {x, 0, z + Cell});
        }
}
} // namespace

void AddDrivenFace(const Face& face, LevelData& level)
{
    for (const Corners3& t : Triangulate(face.corners))
        AddTriangle(level, face.corners[std::size_t(t.a)], face.corners[std::size_t(t.b)],
                    face.corners[std::size_t(t.c)]);
}

void BuildDrivenGround(const LevelRecipe& recipe, const GroundStyle& style, const LevelRoad& road, LevelData& level)
{
    for (int i = 0; i < road.PieceCount(); ++i)
    {
        const RoadSample &a = road.Samples()[std::size_t(i)], &b = road.Next(i);
        const float wanted = style.wall + BehindWalls;
        const auto edge = [&](const RoadSample& s, float side)
        { return s.Aside(side * (s.half + Reach(s, side, wanted))); };
        if (a.along >= recipe.gap.x && a.along < recipe.gap.y) // a gap in the road: only the ground beside it
        {
            const auto rim = [&](const RoadSample& s, float side) { return s.Aside(side * (s.half + PitRim)); };
            AddQuad(level, edge(a, -1), rim(a, -1), rim(b, -1), edge(b, -1));
            AddQuad(level, rim(a, 1), edge(a, 1), edge(b, 1), rim(b, 1));
            continue;
        }
        AddQuad(level, edge(a, -1), a.at, b.at, edge(b, -1));
        AddQuad(level, a.at, edge(a, 1), edge(b, 1), b.at);
    }
    if (!recipe.walls.empty() && !road.Samples().empty())
        FillBetweenWalls(recipe, road, level);
    for (const LevelArea& area : recipe.areas)
    {
        if (area.outline.empty())
        {
            constexpr int Sides = 24;
            const auto at = [&](int i) -> Vector3
            {
                const float angle = float(i % Sides) * 2 * Pi / Sides,
                            reach = area.disc.z + (recipe.walls.empty() ? 0 : BehindWalls);
                return {area.disc.x + reach * std::sin(angle), area.height, area.disc.y + reach * std::cos(angle)};
            };
            for (int i = 0; i < Sides; ++i)
                AddTriangle(level, {area.disc.x, area.height, area.disc.y}, at(i), at(i + 1));
            continue;
        }
        Vector2 low(1e9f), high(-1e9f);
        for (const Vector2& corner : area.outline)
            low = glm::min(low, corner - AroundAreas), high = glm::max(high, corner + AroundAreas);
        for (float z = low.y; z < high.y; z += OpenCell)
            for (float x = low.x; x < high.x; x += OpenCell)
            {
                const float right = std::min(x + OpenCell, high.x), far = std::min(z + OpenCell, high.y);
                AddQuad(level, {x, area.height, z}, {right, area.height, z}, {right, area.height, far},
                        {x, area.height, far});
            }
    }
}

void BuildWalls(const LevelRecipe& recipe, const GroundStyle& style, const LevelRoad& road, LevelData& level)
{
    if (recipe.walls.empty()) // default: walls along both sides of the road
        for (const float side : {-1.f, 1.f})
        {
            std::vector<Vector3> line;
            for (const RoadSample& sample : road.Samples())
            {
                const Vector3 at = sample.Aside(side * (sample.half + style.wall));
                if (road.Nearest({at.x, at.z}).outside > style.wall - 0.2f) // skips folds in tight bends
                    line.push_back(at);
            }
            if (line.size() > 1)
                AddWalls(level, WallCorners(line, !road.IsOpen(), side), !road.IsOpen(), side, WallFrom, WallTo,
                         [&](Vector2 place) { return road.Nearest(place).outside < style.wall; });
        }
    const auto outside = [&](Vector2 place)
    { return std::min(road.Nearest(place).outside, recipe.OutsideAreas(place)); };
    for (const LevelWall& wall : recipe.walls)
    {
        std::vector<Vector3> corners;
        float free = 0; // positive if the left side of the wall is closer to the drivable area
        for (std::size_t i = 0; i < wall.line.size(); ++i)
        {
            const Vector2 a = wall.line[i], along = wall.line[(i + 1) % wall.line.size()] - a;
            const Vector2 right = Vector2(along.y, -along.x) * (0.5f / std::max(0.01f, Length(along)));
            if (i == 0 || wall.line.size() > 2)
                free += outside(a + along * 0.5f + right) - outside(a + along * 0.5f - right);
            corners.push_back({a.x, 0, a.y});
        }
        AddWalls(level, corners, corners.size() > 2, free > 0 ? 1.f : -1.f, wall.from, wall.to,
                 [&](Vector2 place) { return outside(place) < 0; });
    }
}
