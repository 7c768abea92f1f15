#pragma once
// Base for tests that play whole rounds, without a window or sound.
#include "../profile/Player.h"
#include "engine/core/DataFolder.h"
#include "engine/core/Templates.h"
#include "engine/maths/Dice.h"
#include "modes/GameMissionController.h"

struct WithRound : WithPlayer
{
    void SetUp() override
    {
        WithPlayer::SetUp();
        for (const auto rules : {PlayerScriptCariera::Tutorials::Delivery, PlayerScriptCariera::Tutorials::Hunt})
            Player().cariera.CompleateTutorial(rules);
        Preferences::SetInt("prefKeyControllType", 0);
        Preferences::SetInt("autoMoving", 0); // the player's car doesn't accelerate automatically
        World::waitsForLoads = true;
    }

    template <class Mode>
    static Mode& Start(std::string_view round)
    {
        Mode& mode = *Copy(Template(round)).template Get<Mode>();
        mode.ClientDriverRegistration(Driver::CreateDriver(mode.TruckCar()));
        Load(mode);
        return mode;
    }
    static void Load(GameMissionController& mode) // up to the briefing
    {
        mode.StartLoadingLevel(false);
        RunUntil([&] { return mode.Me() && mode.Me()->readyForStart; }, 5);
        ASSERT_TRUE(mode.Me()->readyForStart);
    }

    template <class Condition>
    static float RunUntil(Condition condition, float atMost) // returns the game time it took
    {
        float time = 0;
        for (; time < atMost && !condition(); time += 1 / 60.f)
            World::RunFrame(1 / 60.f);
        return time;
    }
    static void Run(float seconds)
    {
        RunUntil([] { return false; }, seconds);
    }
};
