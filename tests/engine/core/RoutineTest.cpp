#include <gtest/gtest.h>

#include "Probe.h"

class Runner : public Component
{
public:
    std::string log;
    RoutineHandle first;
    Routine Count(int to)
    {
        for (int i = 0; i < to; ++i)
        {
            log += std::to_string(i);
            co_yield NextFrame();
        }
        log += '.';
    }
    Routine WaitForOther()
    {
        co_yield StartRoutine(Count(2));
        log += 'w';
        first.Stop(); // stops this routine, which continues up to its next wait
        log += 's';
        co_yield NextFrame();
        log += '!';
    }
    Routine Timed()
    {
        co_yield Seconds(0.1f);
        log += 't';
        co_yield EndOfFrame();
        log += 'e';
        co_yield NextStep();
        log += 'p';
    }
    Routine Fails()
    {
        co_yield NextFrame();
        throw std::runtime_error("oops");
    }
};
DESCRIBE(Runner, Component);

TEST_F(CoreTest, RoutinesCanAwaitOthersAndStopThemselves)
{
    Runner& runner = NewObject("r").Add<Runner>();
    runner.first = runner.StartRoutine(runner.WaitForOther());
    EXPECT_EQ(runner.log, "0") << "StartRoutine runs the first part immediately";
    for (int i = 0; i < 5; ++i)
        Frame();
    EXPECT_EQ(runner.log, "01.ws");
    EXPECT_FALSE(runner.first.IsRunning());
}

TEST_F(CoreTest, RoutinesWaitForSecondsEndOfFrameAndNextStep)
{
    Runner& runner = NewObject("r").Add<Runner>();
    runner.StartRoutine(runner.Timed());
    for (int i = 0; i < 4; ++i)
        Frame();
    EXPECT_EQ(runner.log, "");
    Clock::SetScale(0);
    for (int i = 0; i < 9; ++i)
        Frame();
    EXPECT_EQ(runner.log, "") << "waits use scaled time, which stops while the game is paused";
    Clock::SetScale(1);
    Frame();
    Frame();
    EXPECT_EQ(runner.log, "te");
    Frame();
    EXPECT_EQ(runner.log, "tep");
}

TEST_F(CoreTest, RoutinesStopWhenTheirObjectIsDeactivated)
{
    Runner& runner = NewObject("r").Add<Runner>();
    RoutineHandle handle = runner.StartRoutine(runner.Count(9));
    runner.SetOn(false);
    Frame();
    EXPECT_TRUE(handle.IsRunning());
    runner.Owner().SetActive(false);
    EXPECT_FALSE(handle.IsRunning());
    runner.Owner().SetActive(true);
    EXPECT_FALSE(handle.IsRunning());
}

TEST_F(CoreTest, ExceptionsEndARoutineAndAreLogged)
{
    std::string error;
    LogSink before = SetLogSink([&](LogLevel, std::string_view line) { error = line; });
    Runner& runner = NewObject("r").Add<Runner>();
    RoutineHandle handle = runner.StartRoutine(runner.Fails());
    Frame();
    SetLogSink(std::move(before));
    EXPECT_EQ(error, "error in r: Runner, in a routine: oops");
    EXPECT_FALSE(handle.IsRunning());
}

TEST_F(CoreTest, SignalsCallASnapshotOfHandlersWithLiveOwners)
{
    Signal<int> signal;
    std::string log;
    Object& owner = NewObject("o");
    signal.AddFree([&](int) { owner.Destroy(), log += 'a'; });
    signal.Add(&owner, [&](int) { log += 'b'; });
    signal.AddFree(
        [&](int value)
        {
            log += std::to_string(value);
            signal.AddFree([&](int) { log += 'n'; });
            if (value == 1)
                signal(2); // nested call
        });
    signal(1);
    EXPECT_EQ(log, "a1a2n");
    EXPECT_EQ(signal.Count(), 4);
}
