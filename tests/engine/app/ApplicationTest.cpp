#include "engine/app/Application.h"
#include "engine/core/World.h"
#include <gtest/gtest.h>

TEST(Application, SlowMachinesKeepRealTimeInOnlineGames)
{
    struct Case
    {
        float frame, alone, withOthers; // seconds
    };
    for (const auto& [frame, alone, withOthers] : {Case{0.05f, 0.05f, 0.05f}, {0.25f, 0.1f, 0.25f}, {3, 0.1f, 0.5f}})
        for (const bool isOnline : {false, true})
        {
            Application::keepsPace = isOnline;
            const double before = Clock::UnscaledNow();
            Application::PassTime(frame, false);
            EXPECT_NEAR(Clock::UnscaledNow() - before, isOnline ? withOthers : alone, 0.001) << frame;
        }
    Application::keepsPace = false;
}
