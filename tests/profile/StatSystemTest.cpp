#include "profile/StatSystem.h"
#include "Player.h"

using StatSystemTest = WithPlayer;

TEST_F(StatSystemTest, CountersSurviveARestart)
{
    EXPECT_EQ(StatSystem::GetAverageCollisionSpeed(), 0);
    for (int i = 0; i < 100; ++i)
        StatSystem::AddValue(2.f, StatisticKeys::WayLength);
    EXPECT_FALSE(Preferences::Has("WayLength")); // not written at every physics step
    StatSystem::AddValue(2.f, StatisticKeys::WayLength);
    EXPECT_EQ(Preferences::GetFloat("WayLength"), 202);
    StatSystem::AddValue(3, StatisticKeys::KillsRam);
    StatSystem::AddValue(30.f, StatisticKeys::CollisionSpeed);
    StatSystem::AddValue(2, StatisticKeys::CollisionCount);
    Preferences::Save();
    Restart();
    EXPECT_EQ(StatSystem::GetInt(StatisticKeys::KillsRam), 3);
    EXPECT_EQ(StatSystem::GetFloat(StatisticKeys::WayLength), 202);
    EXPECT_EQ(StatSystem::GetAverageCollisionSpeed(), 15);
    EXPECT_NE(StatSystem::GetStatisticString().find("KillsRam : 3"), std::string::npos);
}
