#include "levels/LevelData.h"
#include "engine/core/DataFolder.h"
#include "levels/build/LevelBuilder.h"
#include "levels/build/LevelGround.h"
#include "levels/build/SmallThings.h"
#include <glm/gtx/intersect.hpp>
#include <gtest/gtest.h>

namespace
{
std::vector<std::string> AllLevels()
{
    std::vector<std::string> names;
    for (const std::string& file : ListData("levels", ".json"))
        names.push_back(file.substr(7, file.size() - 12));
    return names;
}

// Returns the height of the drivable ground at a position, or nullopt if there is none.
std::optional<float> GroundAt(const LevelData& level, Vector3 at)
{
    for (std::size_t i = 0; i + 2 < level.groundCorners.size(); i += 3)
    {
        const Vector3 a = level.ground[level.groundCorners[i]], b = level.ground[level.groundCorners[i + 1]],
                      c = level.ground[level.groundCorners[i + 2]];
        const float area = (b.x - a.x) * (c.z - a.z) - (c.x - a.x) * (b.z - a.z);
        const float v = ((at.x - a.x) * (c.z - a.z) - (c.x - a.x) * (at.z - a.z)) / area;
        const float w = ((b.x - a.x) * (at.z - a.z) - (at.x - a.x) * (b.z - a.z)) / area;
        if (v >= -1e-3f && w >= -1e-3f && v + w <= 1.001f)
            return a.y + (b.y - a.y) * v + (c.y - a.y) * w;
    }
    return std::nullopt;
}

bool IsInWall(const LevelData& level, Vector3 at)
{
    for (const SolidBox& wall : level.walls)
    {
        const Vector3 in = glm::abs(Inverse(Turn(wall.yaw, Up)) * (at - wall.at)) * 2.f;
        if (in.x <= wall.size.x && in.y <= wall.size.y && in.z <= wall.size.z)
            return true;
    }
    return false;
}

// Returns the distance to the first visible surface along a ray in metres, or 1e9 if there is none. Only searches the
// squares of the level that are within 5 m of the start.
float SeenAt(const LevelData& level, Vector3 from, Vector3 along)
{
    float nearest = 1e9f;
    for (const Mesh& square : level.squares)
    {
        const Vector3 low = square.bounds.low - 5.f, high = square.bounds.high + 5.f;
        if (from.x < low.x || from.z < low.z || from.x > high.x || from.z > high.z)
            continue;
        const auto corner = [&](std::size_t i) { return square.vertices[square.indices[i]].place; };
        for (std::size_t i = 0; i + 2 < square.indices.size(); i += 3)
        {
            Vector2 where;
            float distance = 0;
            if (glm::intersectRayTriangle(from, along, corner(i), corner(i + 1), corner(i + 2), where, distance) &&
                distance > 0)
                nearest = std::min(nearest, distance);
        }
    }
    return nearest;
}

class EveryLevel : public testing::TestWithParam<std::string>
{
protected:
    void SetUp() override
    {
        const std::optional<std::string> bytes = ReadData(LevelData::File(GetParam()));
        ASSERT_TRUE(bytes && level.FromBytes(*bytes)) << "build the data";
        recipe = LevelRecipe::Read(GetParam());
    }
    LevelData level;
    LevelRecipe recipe;
};
}

TEST_P(EveryLevel, HasGroundBelowSpawnsCheckpointsAndWaypoints)
{
    const auto stands = [&](Vector3 at, const char* what)
    {
        const std::optional<float> ground = GroundAt(level, at);
        ASSERT_TRUE(ground) << what << " at " << at.x << ", " << at.z << " has no ground";
        // Bots also consider the height of waypoints, and steer in a wrong direction if one is far above the ground.
        EXPECT_NEAR(*ground, at.y, recipe.gap.y > 0 ? 2 : 0.3f) << what << " at " << at.x << ", " << at.z;
        EXPECT_FALSE(IsInWall(level, at + Up * 0.5f)) << what << " at " << at.x << ", " << at.z << " is in a wall";
    };
    for (const LevelPlace& place : level.startPlaces)
        stands(place.at, "a start place");
    for (const LevelPlace& place : level.checkPoints)
        stands(place.at, "a checkpoint");
    for (const LevelGraph& graph : level.graphs)
        for (const LevelWayPoint& point : graph.points)
        {
            stands(point.at, "a way point");
            for (const int next : point.next)
                EXPECT_LT(next, int(graph.points.size()));
        }
}

TEST_P(EveryLevel, HasWallsWithoutGapsAlongTheRoad)
{
    if (recipe.points.empty() || !recipe.walls.empty())
        return;
    const LevelRoad road(recipe.points, recipe.open);
    const float beside = GroundStyle::Read(recipe.ground).wall;
    for (float along = 1; along < road.Length() - 1; along += 0.7f)
        for (const float side : {-1.f, 1.f})
        {
            const RoadSample at = road.At(along);
            const Vector3 free = at.Aside(side * (at.half - 0.6f)), behind = at.Aside(side * (at.half + beside + 0.6f));
            EXPECT_FALSE(IsInWall(level, free + Up)) << "a wall blocks the road at " << along << " m";
            // In a tight bend, the point behind the wall can be close to the road again.
            const bool folded = road.Nearest({behind.x, behind.z}).outside < beside + 0.5f;
            EXPECT_TRUE(folded || IsInWall(level, behind + Up))
                << "a gap " << along << " m along the road, on the " << (side < 0 ? "left" : "right");
        }
}

TEST_P(EveryLevel, HasVisibleWallsAlongTheRoad)
{
    if (recipe.points.empty() || !recipe.walls.empty())
        return;
    const LevelRoad road(recipe.points, recipe.open);
    const float beside = GroundStyle::Read(recipe.ground).wall;
    constexpr float Notch = 1.5f; // metres; notches in the rock may be this deep
    for (float along = 1; along < road.Length() - 1; along += 2)
        for (const float side : {-1.f, 1.f})
        {
            const RoadSample at = road.At(along);
            EXPECT_LT(SeenAt(level, at.Aside(side * at.half) + Up * 0.4f, at.Right() * side), beside + Notch)
                << "no visible wall " << along << " m along the road, on the " << (side < 0 ? "left" : "right");
        }
}

// Scenery next to the road must not block the camera. Arches and gates above the road may.
TEST_P(EveryLevel, KeepsSceneryAwayFromTheCamera)
{
    if (recipe.points.empty() || recipe.open)
        return;
    const LevelRoad road(recipe.points, recipe.open);
    for (float along = 1; along < road.Length() - 1; along += 4)
        for (const float side : {-1.f, 0.f, 1.f})
        {
            const RoadSample at = road.At(along);
            const Vector3 car = at.Aside(side * (at.half - 1.5f)), camera = car + Vector3(0, 10, -13);
            int hidden = 0; // of 15 points around the car
            for (float x = -10; x <= 10; x += 5)
                for (float z = -7; z <= 1; z += 4)
                {
                    const Vector3 way = car + Vector3(x, 0, z) - camera;
                    const float seen = SeenAt(level, camera, Normalized(way));
                    const Vector3 what = camera + Normalized(way) * seen;
                    hidden += seen < Length(way) / 2 && road.Nearest({what.x, what.z}).outside > 2;
                }
            EXPECT_LE(hidden, 2) << "seen from " << car.x << ", " << car.z;
        }
}

TEST_P(EveryLevel, HasNoHolesBetweenKerbsAndGround) // otherwise the sky shines through as a thin line
{
    if (recipe.points.empty())
        return;
    const LevelRoad road(recipe.points, recipe.open);
    const GroundStyle style = GroundStyle::Read(recipe.ground);
    const float edge = style.kerb.width > 0 ? style.kerb.width : style.barrier.gap + style.barrier.thick;
    constexpr float High = 9;
    for (float along = 1; along < road.Length() - 1; along += 1.3f)
        for (const float side : {-1.f, 1.f})
            for (const float outside : {0.03f, 0.15f, 0.4f})
            {
                const RoadSample at = road.At(along);
                const Vector3 above = at.Aside(side * (at.half + edge + outside)) + Up * High;
                EXPECT_LT(SeenAt(level, above, -Up), High + 3) << "at " << along << (side < 0 ? " left" : " right");
            }
}

TEST_P(EveryLevel, HasGroundInTheCornersOfTheScreen) // also on wide monitors, and when the camera rises to show a rival
{
    if (recipe.points.empty() || recipe.open || GroundStyle::Read(recipe.ground).floor.empty())
        return;
    const LevelRoad road(recipe.points, recipe.open);
    constexpr float High = 30;
    for (float along = 1; along < road.Length() - 1; along += 12)
        for (const float side : {-2.5f, 2.5f})
        {
            const Vector3 corner = road.At(along).at + Vector3(side, 1, 1.4f) * High;
            EXPECT_LT(SeenAt(level, corner, -Up), 1e6f) << "the sky is visible at " << corner.x << ", " << corner.z;
        }
}

TEST_P(EveryLevel, HasCheckpointsWiderThanTheRoad)
{
    if (recipe.points.empty() || !recipe.walls.empty())
        return;
    const LevelRoad road(recipe.points, recipe.open);
    const float beside = GroundStyle::Read(recipe.ground).wall;
    for (const LevelPlace& gate : level.checkPoints)
        for (const float side : {-1.f, 1.f})
        {
            const Vector3 end = gate.at + Turn(gate.yaw, Up) * Right * (side * gate.width / 2);
            EXPECT_GT(road.Nearest({end.x, end.z}).outside, beside - 0.1f) << "at " << gate.at.x << ", " << gate.at.z;
        }
}

TEST_P(EveryLevel, HasACheckpointBelowEachArch) // passing the arch plays a sound
{
    const auto isArch = [](const LevelItem& item)
    { return item.prop == "start-arch" || item.prop == "checkpoint-arch"; };
    EXPECT_EQ(std::ranges::count_if(level.checkPoints, &LevelPlace::hasArch),
              std::ranges::count_if(recipe.items, isArch));
}

INSTANTIATE_TEST_SUITE_P(Data, EveryLevel, testing::ValuesIn(AllLevels()),
                         [](const auto& level)
                         {
                             std::string name = level.param;
                             std::replace(name.begin(), name.end(), '-', '_');
                             return name;
                         });

TEST(Pitches, HaveSymmetricWalls)
{
    for (const char* name : {"stadium", "ice"})
    {
        LevelData level;
        ASSERT_TRUE(level.FromBytes(ReadData(LevelData::File(name)).value()));
        for (float x = 0.25f; x < 46; x += 0.5f)
            for (float z = -19.75f; z < 20; z += 0.5f)
                EXPECT_EQ(IsInWall(level, {x, 1, z}), IsInWall(level, {-x, 1, z})) << name << " at " << x << ' ' << z;
    }
}

TEST(LevelGround, CutsLargeFloorsIntoCellsWithoutGaps)
{
    const Face floor{.corners = {{-20, 0, -3}, {-8, 0, 11}, {5, 0, 8}, {16, 0, -7.5f}, {0, 0, -16}}};
    float area = 0;
    for (const Face& piece : CutIntoCells(floor, 8))
    {
        const auto [left, right] = std::ranges::minmax(piece.corners, {}, &Vector3::x);
        const auto [near, far] = std::ranges::minmax(piece.corners, {}, &Vector3::z);
        EXPECT_LE(right.x - left.x, 8.001f);
        EXPECT_LE(far.z - near.z, 8.001f);
        EXPECT_GT(piece.Normal().y, 0.99f);
        area += piece.Area();
    }
    EXPECT_NEAR(area, floor.Area(), 0.1f);
}

TEST(LevelBuilder, BuildsARaceTrackFromAFewPoints)
{
    OverrideData("levels/ring.json", R"({"theme": "desert", "ground": "canyon", "points": [
        [0, 0, 16, 0], [0, 60, 16, 0], [40, 100, 16, 2], [90, 60, 16, 0], [90, -60, 16, 0], [40, -100, 16, 0], [0, -60, 16, 0]],
        "items": [{"prop": "checkpoint-arch", "at": [90, 0, 20], "yaw": 180, "kind": "rule"}]})");
    RecipeBook models;
    const LevelData level = BuildLevel("ring", models);
    OverrideData("levels/ring.json", std::nullopt);

    ASSERT_EQ(level.startPlaces.size(), 6u);
    for (const LevelPlace& place : level.startPlaces)
        EXPECT_TRUE(place.at.z < -5 && place.at.z > -27 && std::abs(place.at.x) < 6 && std::abs(place.yaw) < 15);
    const std::vector<LevelPlace>& gates = level.checkPoints;
    ASSERT_GE(gates.size(), 5u);
    EXPECT_LT(Distance(gates.back().at, {0, 0, 0}), 0.1f) << "the finish is at the start line";
    EXPECT_EQ(std::ranges::count_if(gates, &LevelPlace::hasArch), 1) << "the arch has become a checkpoint";
    const std::vector<LevelWayPoint>& way = level.graphs.at(0).points;
    for (std::size_t i = 0; i < way.size(); ++i)
    {
        const LevelWayPoint& next = way.at(std::size_t(way[i].next.at(0)));
        EXPECT_NEAR(Distance(way[i].at, next.at), 10, 1);
        EXPECT_GT(glm::dot(Turn(way[i].yaw, Up) * Forward, Normalized(next.at - way[i].at)), 0.9f) << i;
    }
}

TEST(LevelBuilder, AlignsCheckpointsWithTheRoad)
{
    OverrideData("levels/ring.json", R"({"theme": "desert", "ground": "canyon", "points": [
        [0, 0, 16, 0], [0, 60, 16, 0], [40, 100, 20, 0], [90, 60, 16, 0], [90, -60, 16, 0], [40, -100, 16, 0], [0, -60, 16, 0]],
        "checkPoints": [{"at": [40, 0, 100]}, {"at": [90, 0, -60], "yaw": 170, "width": 17}, {"at": [2, 0, 0]}]})");
    RecipeBook models;
    const std::vector<LevelPlace> gates = BuildLevel("ring", models).checkPoints;
    OverrideData("levels/ring.json", std::nullopt);
    EXPECT_GT((Turn(gates.at(0).yaw, Up) * Forward).x, 0.9f);
    EXPECT_GT(gates[0].width, 20);
    EXPECT_EQ(gates.at(1).yaw, 170);
    EXPECT_GT((Turn(gates.at(2).yaw, Up) * Forward).z, 0.9f);
    EXPECT_NEAR(gates[2].width - gates[1].width, 3, 0.1f) << "reaches both walls, 2 m beside the centre of the road";
}

TEST(LevelBuilder, ReportsMistakesWithTheirLineAndACorrection)
{
    constexpr const char* Road = R"("theme": "desert", "ground": "canyon",
        "points": [[0, 0, 16, 0], [0, 80, 16, 0], [80, 80, 16, 0], [80, 0, 16, 0]],
        )";
    const std::pair<std::string, const char*> cases[] = {
        {R"("theme": "dessert")", "levels/bad.json:1: theme: there is no \"dessert\"; write \"desert\""},
        {R"("points": [[0, 0, 16, 0],
            [0, 80, 0, 0]])",
         "levels/bad.json:2: points: the width 0 is out of range; write 4 to 60 m, mostly 16"},
        {R"("theme": "desert", "ground": "canyon",
            "points": [[0, 0, 16, 0], [0, 80, 16, 0], [0, 40, 16, 0], [80, 80, 16, 0], [80, 0, 16, 0]])",
         "levels/bad.json:1: the road reverses at point [0, 80]; write the points in driving order"},
        {Road + std::string(R"("items": [{"prop": "cactuss"}])"),
         "levels/bad.json:3: there is no model \"cactuss\"; write \"cactus\""},
        {Road + std::string(R"("wayPoints": [{"at": [0, 0, 0], "next": [5]}])"),
         "levels/bad.json:3: way point 0 leads to 5; write 0 to 0"},
        {Road + std::string(R"("checkPoints": [{"at": [40, 0, 90]},
            {"at": [0, 0, 40]}, {"at": [0, 0, 0]}])"),
         "levels/bad.json:4: checkpoint 1 comes before the one above it; write them in driving order, the finish last"},
        {Road + std::string(R"("startPlaces": [{"at": [-20, 0, 40]}])"), "levels/bad.json:3: start place 0 is "},
    };
    RecipeBook models;
    for (const auto& [recipe, answer] : cases)
    {
        std::string errors;
        LogSink before = SetLogSink([&](LogLevel, std::string_view line) { errors.append(line) += '\n'; });
        OverrideData("levels/bad.json", "{" + recipe + "}");
        EXPECT_ANY_THROW(BuildLevel("bad", models)) << answer;
        SetLogSink(std::move(before));
        EXPECT_NE(errors.find(answer), std::string::npos) << answer << "\nbut got\n" << errors;
    }
    OverrideData("levels/bad.json", std::nullopt);
}

TEST(LevelBuilder, PaintFollowsTheSlopeOfTheRoad)
{
    constexpr float Rise = 0.1f; // metres of height per metre
    std::string points;
    for (int i = 0; i < 10; ++i)
        points += Join(i ? ", " : "", "[0, ", i * 10, ", 16, ", i, "]");
    OverrideData("levels/slope.json",
                 Join(R"({"theme": "desert", "ground": "canyon", "open": true, "points": [)", points,
                      R"(], "items": [{"prop": "road-swerve", "at": [0, 4.52, 45], "kind": "paint"}]})"));
    RecipeBook models;
    const LevelData level = BuildLevel("slope", models);
    OverrideData("levels/slope.json", std::nullopt);
    float farthest = 0; // largest distance from the road surface
    for (const Mesh& square : level.squares)
        for (const auto& corner : square.vertices)
            if (std::abs(corner.place.x) < 4 && corner.place.z > 30 && corner.place.z < 60)
                farthest = std::max(farthest, std::abs(corner.place.y - corner.place.z * Rise));
    EXPECT_LT(farthest, 0.15f);
}

TEST(SmallThings, ExcludeFlatTallAndSlopedFaces)
{
    Faces faces;
    const auto addWedge = [&](float x, float height)
    {
        const Vector3 a{x, 0, 0}, b{x + 0.3f, 0, 0}, c{x, 0, 0.3f}, top{x + 0.1f, height, 0.1f};
        for (const auto& corners : {std::vector{a, top, b}, {b, top, c}, {c, top, a}})
            faces.push_back({.corners = corners});
    };
    addWedge(0, 0.2f);
    addWedge(1, 0.01f); // almost flat
    addWedge(2, 2);
    faces.push_back({.corners = {{3, 0, 0}, {3, 0.1f, 1}, {4, 0.1f, 1}, {4, 0, 0}}});
    const std::vector<SmallThing> found = FindSmallThings(faces, 0);
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(found[0].faces, (std::vector<std::size_t>{0, 1, 2}));
}

TEST(LevelData, RejectsDamagedFiles)
{
    LevelData level;
    level.theme = "desert";
    level.ground = {{1, 2, 3}};
    level.graphs = {{"Graph", {{{4, 5, 6}, 90, {1, 2}}}}};
    const std::string bytes = level.ToBytes();
    LevelData read;
    ASSERT_TRUE(read.FromBytes(bytes));
    EXPECT_EQ(read.graphs[0].points[0].next, (std::vector{1, 2}));
    for (std::size_t size = 0; size < bytes.size(); ++size)
        EXPECT_FALSE(LevelData().FromBytes(bytes.substr(0, size))) << size;
    EXPECT_FALSE(LevelData().FromBytes(bytes + "x"));
}
