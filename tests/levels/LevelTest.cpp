#include "levels/Level.h"
#include "ai/Graph.h"
#include "app/LaunchOptions.h"
#include "engine/core/DataFolder.h"
#include "engine/core/World.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "modes/FootBallItem.h"
#include "modes/RaceCheckpoint.h"
#include "modes/RespawnPoint.h"
#include "vehicle/CarScript.h"
#include <chrono>
#include <ctime>
#include <gtest/gtest.h>
#include <thread>

namespace
{
class LoadedLevel : public testing::Test
{
protected:
    void Load(const std::string& scene)
    {
        World::Load(scene);
        for (int i = 0; i < 50'000 && !World::IsLoaded(scene); ++i) // far more frames than the slowest machine needs
        {
            const double start = Worked();
            World::RunFrame(0.02f);
            longest = std::max(longest, Worked() - start);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        ASSERT_TRUE(World::IsLoaded(scene));
    }
    void SetUp() override { launchOptions.cars = 0; } // keeps the start free
    void TearDown() override
    {
        World::Reset();
        EXPECT_EQ(LoggedErrors(), errors);
    }
    static double Worked() // returns the CPU time of this thread in seconds, independent of other load
    {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
    }
    int errors = LoggedErrors();
    double longest = 0; // longest frame while loading, in seconds
};
}

TEST_F(LoadedLevel, HasGroundWallsAndSpawnPoints)
{
    Load("TestTrack");
    EXPECT_LT(longest, 0.1) << "the level was loaded on the main thread";
    const std::vector<RespawnPoint*> starts = World::FindAll<RespawnPoint>();
    ASSERT_EQ(starts.size(), 6u);
    for (const RespawnPoint* start : starts)
    {
        RayHit hit;
        ASSERT_TRUE(Physics::Ray(start->Owner().Position() + Up, -Up, 3, LayersOf(9), hit));
        EXPECT_NEAR(hit.distance, 1, 0.05f);
        EXPECT_TRUE(Physics::Ray(start->Owner().Position() + Up, Right, 30, LayersOf(22), hit))
            << "no wall on the right";
        EXPECT_TRUE(Physics::Ray(start->Owner().Position() + Up, -Right, 30, LayersOf(22), hit))
            << "no wall on the left";
    }
    EXPECT_EQ(World::FindAll<RaceCheckpoint>().size(), 10u);
    Graph& graph = *World::FindOne<Graph>();
    EXPECT_EQ(graph.Count(), 70);
    EXPECT_EQ(graph.FindWay(3, 60).size(), 57u) << "the road only leads in one direction";

    Object& ball = NewObject("Ball");
    ball.SetPosition(starts[0]->Owner().Position() + Up * 2.f);
    ball.Add<SphereCollider>();
    ball.Add<Body>();
    for (int i = 0; i < 100; ++i)
        World::RunFrame(0.02f);
    EXPECT_NEAR(ball.Position().y, 0.5f, 0.05f);
}

TEST_F(LoadedLevel, EveryLevelLoadsWithItsPropsAtRest)
{
    for (const std::string& file : ListData("scenes", ".txt"))
    {
        if (ReadData(file)->find(" Level recipe=") == std::string::npos)
            continue;
        Load(file.substr(7, file.size() - 11));
        std::vector<std::pair<Ref<Body>, Vector3>> loose;
        const auto isDriven = [](const Body& body)
        {
            CarScript* const car = body.Owner().Get<CarScript>();
            return (car && car->GetDriver()) || body.Owner().Get<FootBallItem>(); // the ball is dropped onto its spot
        };
        for (Body* body : World::FindAll<Body>())
            if (!body->IsKinematic() && !isDriven(*body))
                loose.emplace_back(*body, body->Owner().Position());
        for (int i = 0; i < 50; ++i)
            World::RunFrame(0.02f);
        for (const auto& [body, place] : loose)
        {
            EXPECT_LT(Distance(body->Owner().Position(), place), 0.1f) // cars settle on their springs
                << file << ": " << body->Owner().Name() << " moves";
            body->SetVelocity(Vector3(0)); // wakes it up, as a touch would
        }
        for (int i = 0; i < 50; ++i)
            World::RunFrame(0.02f);
        for (const auto& [body, place] : loose) // props fly off if they overlap or have nothing below them
            EXPECT_LT(Distance(body->Owner().Position(), place), 2) << file << ": " << body->Owner().Name();
    }
}
