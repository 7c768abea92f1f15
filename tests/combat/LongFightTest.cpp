#include "app/LaunchOptions.h"
#include "combat/ObjectCache.h"
#include "devtools/TestFight.h"
#include "engine/physics/Physics.h"
#include "Fight.h"
#include "hud/GUIinGame2.h"

// Plays rounds in which the cars, usually six, use all power-ups in turn.
struct LongFight : WithRound
{
    static constexpr float Time = 60; // seconds
    static void Play(const std::string& level, int cars = 6)
    {
        launchOptions.cars = cars;
        Dice::Seed(5);
        TestFight& round = *Copy(Template("TestFight")).Get<TestFight>();
        round.levelName = level;
        round.ClientDriverRegistration(Driver::CreateDriver(false));
        Load(round);
        round.PreFirstTap();
        Run(Time);
    }
};

struct LongFightTest : LongFight, testing::WithParamInterface<std::string>
{
};

static std::vector<std::string> AllLevels()
{
    std::vector<std::string> names;
    for (const std::string& file : ListData("scenes", ".txt"))
    {
        const std::string scene = *ReadData(file);
        const auto has = [&](const char* word) { return scene.find(word) != std::string::npos; };
        const bool hasRound = has("GameMissionController") || has("TestRoomController"); // in the scene itself
        if (has("Level recipe") && has("MapInfo") && !hasRound)
            names.push_back(file.substr(7, file.size() - 11));
    }
    return names;
}

TEST_P(LongFightTest, PooledObjectsAreReturnedAndObjectsDoNotPileUp)
{
    const int errors = LoggedErrors();
    Play(GetParam());
    const int objects = World::ObjectCount();
    EXPECT_EQ(ObjectCache::instance().CountLost(), 0);
    Run(Time);
    EXPECT_EQ(ObjectCache::instance().CountLost(), 0);
    EXPECT_LT(World::ObjectCount(), objects + 200) << "allows for puddles and loose parts";
    EXPECT_EQ(LoggedErrors(), errors);
}
INSTANTIATE_TEST_SUITE_P(On, LongFightTest, testing::ValuesIn(AllLevels()),
                         [](const auto& level) { return level.param; });

TEST_F(LongFight, SingleCarsCanPlayInAnArena)
{
    Play("Football_00", 1);
    EXPECT_TRUE(GameMissionController::Instance()->IsPlay());
}

struct LostTyres : WithRound
{
};

// There is no ground outside the area that the camera can show, so objects may fall there.
static bool IsUnderground(Vector3 place)
{
    RayHit ground;
    return place.y < -2 && Physics::Ray({place.x, 20, place.z}, -Up, 21, LayersOf(Constants::LayerTerrain), ground);
}

TEST_F(LostTyres, StayAboveTheRoad)
{
    GameMissionController& race = Start<GameMissionController>("Desert_Race_03");
    race.FirstTap();
    RunUntil([&] { return race.IsPlay(); }, 10);
    for (int death = 0; death < 36; ++death)
    {
        if (CarScript& car = *race.players[std::size_t(death % 6)]->currentCar; !car.GetRootNode()->IsDead())
            Damage::SendDamage(10000, (death + 1) % 6, *car.GetRootNode(), DamageType::rocket);
        for (int moment = 0; moment < 10; ++moment)
        {
            Run(0.2f);
            for (const Body* body : World::FindAll<Body>())
                ASSERT_FALSE(IsUnderground(body->Owner().Position())) << body->Owner().Name() << " in death " << death;
        }
    }
}

TEST_F(LongFight, TestTrackShowsOnlyTheHudOfTheRound)
{
    Play("TestTrack", 1);
    EXPECT_EQ(World::FindAll<GUIinGame2>().size(), 1u);
}
