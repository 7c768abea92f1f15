#include "ai/Graph.h"
#include "engine/core/World.h"
#include <gtest/gtest.h>

namespace
{
class GraphTest : public testing::Test
{
protected:
    void SetUp() override
    {
        lines.clear();
        before = SetLogSink([this](LogLevel, std::string_view line) { lines.emplace_back(line); });
        graph = NewObject("Graph").Add<Graph>();
    }
    void TearDown() override
    {
        SetLogSink(before);
        World::Reset();
    }
    // Adds unconnected points in a row, 10 m apart.
    void Make(int count)
    {
        for (int i = 0; i < count; ++i)
            graph->AddNext({10.f * float(i), 0, 0}, true, true);
    }
    void Ways(std::initializer_list<std::array<float, 3>> ways) // from, to, length
    {
        for (const auto& [from, to, length] : ways)
            graph->Point(int(from))->AddWay(int(to), length);
    }
    using Way = std::vector<int>;

    Ref<Graph> graph;
    std::vector<std::string> lines;
    LogSink before;
};
}

TEST_F(GraphTest, FindsShortestPathsButPrefersFewerPoints)
{
    Make(7);
    Ways({{0, 1, 1}, {0, 2, 1}, {1, 3, 2}, {2, 3, 2}, {3, 4, 1}, {0, 5, 10}, {4, 5, 1}, {5, 6, 1}});
    EXPECT_EQ(graph->FindWay(0, 3), (Way{1, 3})) << "of two equal paths, the one that was found first";
    EXPECT_EQ(graph->FindWay(0, 4), (Way{1, 3, 4}));
    EXPECT_EQ(graph->FindWay(0, 6), (Way{5, 6})) << "one long edge isn't replaced by four shorter ones";
    EXPECT_EQ(graph->FindWay(2, 2), Way{2});
    EXPECT_EQ(graph->Point(6)->wayIndex, 2) << "a path to itself keeps the labels of the last search";
    EXPECT_TRUE(lines.empty());

    EXPECT_EQ(graph->FindWay(4, 0), Way()) << "one-way roads have no way back";
    EXPECT_EQ(lines, std::vector<std::string>{"WoW! 2147483647"});
}

TEST_F(GraphTest, PointsCanBeAddedAndRemoved)
{
    EXPECT_EQ(graph->FindClosestPoint({}), -1);
    for (int i = 0; i < 4; ++i)
        graph->AddNext({10.f * float(i), 0, 0}, false, false);
    EXPECT_EQ(graph->FindWay(3, 0), (Way{2, 1, 0})) << "both directions";
    EXPECT_EQ(graph->FindClosestPoint({15, 3, 0}), 1) << "the lower index of two points at the same distance";
    float room = 0;
    EXPECT_EQ(graph->FindClosestPoint({12, 0, 0}, &room), 1);
    EXPECT_NEAR(room, 3, 0.02f) << "from 15 on, the next one is closer";
    graph->Point(1)->AddWay(2, 5);
    EXPECT_EQ(lines.back(), "Ignor double way");
    EXPECT_EQ(graph->Point(1)->OutWays().size(), 2u);

    graph->Point(1)->Owner().Destroy();
    World::RunFrame(0.02f);
    EXPECT_EQ(graph->Point(1), nullptr);
    EXPECT_EQ(graph->Count(), 4);
    EXPECT_TRUE(graph->Point(0)->OutWays().empty());
    EXPECT_EQ(graph->FindClosestPoint({9, 0, 0}), 0);
    graph->AddNext({5, 0, 0}, false, false);
    EXPECT_EQ(graph->Point(1)->Owner().Name(), "point 1") << "the free index is reused";

    graph->InitInWayPoints();
    EXPECT_EQ(graph->Point(3)->GetPrePoint(), graph->Point(2));
    EXPECT_EQ(graph->Point(0)->GetPrePoint(), nullptr);
    lines.clear();
    EXPECT_EQ(graph->Point(-1), nullptr);
    EXPECT_EQ(lines.size(), 1u);
}

TEST_F(GraphTest, EndlessRoadsAreRingsAndRenumberedBeforeTheSignal)
{
    std::vector<Ref<WayPoint>> made;
    for (int i = 0; i < 5; ++i)
        made.push_back(NewObject("point").Add<WayPoint>());
    std::string log;
    graph->onGraphRebuild.AddFree(
        [&]
        {
            for (const auto& point : graph->points)
                log += Join(point->myIndex, ">", point->OutWays().front().bIndex, " ");
            log += "| ";
        });
    graph->AddEndlessWay({made[0]});
    graph->AddEndlessWay({made[1], made[2], made[3], made[4]});
    graph->DeleteEndlessWay({made[0], made[2]});
    EXPECT_EQ(log, "0>0 | 0>1 1>2 2>3 3>4 4>0 | 0>1 1>2 2>0 | ");
    EXPECT_TRUE(graph->lastAddPoint == made[4]);
    EXPECT_EQ(graph->FindWay(1, 0), (Way{2, 0}));
    graph->DeleteEndlessWay(made);
    EXPECT_FALSE(graph->lastAddPoint);
}
