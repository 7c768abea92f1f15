#include "app/LaunchOptions.h"
#include "engine/app/Screen.h"
#include "engine/core/World.h"
#include "engine/input/Input.h"
#include "engine/maths/Dice.h"
#include "framework/core/GlobalContext.h"
#include "multiplayer/MultiplayerApplication.h"
#include <gtest/gtest.h>

// What outlives a world: each test finds it as at the start of the program, whichever ran before.
class UsualStart : public testing::EmptyTestEventListener
{
    void OnTestStart(const testing::TestInfo&) override
    {
        Screen::width = 1280;
        Screen::height = 720;
        Screen::fixedDensity = 0;
        Input::Reset();
        Dice::Seed(1);
        World::waitsForLoads = false;
        launchOptions = {};
        Vek::GlobalContext::ResetInstance(); // with requests that still wait for an answer
        Dromvex::Client::MultiplayerApplication::ResetInstance();
    }
};

int main(int count, char** words)
{
    testing::InitGoogleTest(&count, words);
    World::Reset(); // the list of tests asks for the maps, and with them come templates
    testing::UnitTest::GetInstance()->listeners().Append(new UsualStart);
    return RUN_ALL_TESTS();
}
