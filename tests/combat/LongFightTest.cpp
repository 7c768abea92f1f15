#include "app/LaunchOptions.h"
#include "combat/ObjectCache.h"
#include "devtools/TestFight.h"
#include "Fight.h"

// Six cars use every power-up on a real track.
struct LongFightTest : WithRound
{
    static constexpr float Time = 60; // seconds
    static std::string Play()
    {
        launchOptions.cars = 6;
        Dice::Seed(5);
        TestFight& round = *Copy(Template("TestFight")).Get<TestFight>();
        round.levelName = "Desert_Race_03";
        round.ClientDriverRegistration(Driver::CreateDriver(false));
        Load(round);
        round.PreFirstTap();
        Run(Time);
        std::string result;
        for (const auto& driver : round.players)
        {
            const Vector3 place = driver->currentCar->Owner().Position();
            result += Join(driver->LvlKill, ' ', driver->LvlDeath, ' ', place.x, ' ', place.z, '\n');
        }
        return result;
    }
    void TearDown() override
    {
        launchOptions.cars = 1;
        WithRound::TearDown();
    }
};

TEST_F(LongFightTest, NothingOfThePoolGetsLostAndNothingPilesUp)
{
    const int errors = LoggedErrors();
    Play();
    const int objects = World::ObjectCount();
    EXPECT_EQ(ObjectCache::instance().CountLost(), 0);
    Run(Time);
    EXPECT_EQ(ObjectCache::instance().CountLost(), 0);
    EXPECT_LT(World::ObjectCount(), objects + 200) << "puddles and what flew off come and go";
    EXPECT_EQ(LoggedErrors(), errors);
}
