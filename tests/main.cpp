#include "app/LaunchOptions.h"
#include "engine/app/Screen.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/input/Input.h"
#include "engine/maths/Dice.h"
#include "framework/core/GlobalContext.h"
#include "multiplayer/MultiplayerApplication.h"
#include <gtest/gtest.h>

// Resets global state before each test, so that it doesn't depend on earlier tests.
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
        Vek::GlobalContext::ResetInstance(); // including pending requests
        Dromvex::Client::MultiplayerApplication::ResetInstance();
    }
};

// Ends the test at the first fatal failure. Otherwise, an ASSERT in a helper function would only end that function, and
// the test might crash in the next line. No other test of the process would run after that.
class EndAtFatalFailure : public testing::EmptyTestEventListener
{
    void OnTestPartResult(const testing::TestPartResult& result) override
    {
        if (!result.fatally_failed())
            return;
        SetLogSink({});         // it might write to the test's local variables
        if (result.file_name()) // otherwise, an exception has already ended the test, and another would end the process
            throw testing::AssertionException(result);
    }
};

int main(int count, char** words)
{
    testing::InitGoogleTest(&count, words);
    World::Reset(); // listing the parameterised tests has loaded the maps and their templates
    testing::UnitTest::GetInstance()->listeners().Append(new UsualStart);
    testing::UnitTest::GetInstance()->listeners().Append(new EndAtFatalFailure);
    return RUN_ALL_TESTS();
}
