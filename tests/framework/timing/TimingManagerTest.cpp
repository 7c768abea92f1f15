#include "framework/timing/TimingManager.h"

#include "../FrameworkTest.h"
#include "framework/timing/YieldInstructions.h"

using namespace Vek;
using testing::ElementsAre;

class TimingManagerTest : public FrameworkTest
{
protected:
    TimingManager& manager = TimingManager::Instance();
    std::string log;
};

static Enumerator Repeat(std::string* log, char letter)
{
    for (;;)
    {
        *log += letter;
        co_yield YieldNextTick();
    }
}

TEST_F(TimingManagerTest, TicksCallHandlersOfTheirTypeInOrder)
{
    const TimingUpdate frame([this] { log += 'f'; });
    const TimingFixedUpdate step([this] { log += 's'; });
    const TimingLateUpdate late([this] { log += 'l'; }), second([this] { log += 'm'; });
    Frame(2);
    EXPECT_EQ(log, "ssflm");
}

TEST_F(TimingManagerTest, HandlersCanBeAddedAndRemovedDuringATick)
{
    TimingUpdate added, destroyed;
    TimingUpdate self(
        [&]
        {
            log += 'a';
            self.Stop();
            destroyed = {};
            added = TimingUpdate([&] { log += 'n'; });
        });
    const TimingUpdate other([&] { log += 'b'; });
    destroyed = TimingUpdate([&] { log += "gone!"; });
    Frame();
    EXPECT_EQ(log, "ab");
    Frame();
    EXPECT_EQ(log, "abbn");
}

TEST_F(TimingManagerTest, HandlersCreatedBeforeTheManagerAreCalled)
{
    GlobalContext::ResetInstance();
    int calls = 0;
    TimingUpdate early([&] { ++calls; }); // the manager is not registered yet
    EXPECT_THAT(errors, ElementsAre("BaseManager Vek::TimingManager not presented in GlobalContext"));
    GlobalContext::Instance().Add<TimingManager>();
    Frame();
    early.Stop();
    Frame();
    EXPECT_EQ(calls, 1);
}

TEST_F(TimingManagerTest, ExceptionsEndOnlyTheCurrentTick)
{
    const TimingUpdate broken([] { throw std::runtime_error("broken"); });
    const TimingUpdate second([this] { log += 'f'; });
    const TimingLateUpdate late([this] { log += 'l'; });
    Frame();
    EXPECT_EQ(log, "l");
    EXPECT_THAT(errors, ElementsAre("broken"));
}

TEST_F(TimingManagerTest, DelaysUseGameTimeAndFireOnce)
{
    int calls = 0;
    const TimingHandleAfterDelay delay([&] { ++calls; }, 0.05f);
    for (int i = 0; i < 10; ++i)
        Frame(0, 0); // the game is paused
    Frame();
    Frame();
    EXPECT_EQ(calls, 0);
    Frame();
    Frame();
    EXPECT_EQ(calls, 1);
}

TEST_F(TimingManagerTest, CoroutinesResumeOnEveryTick)
{
    const TimingUpdate start(
        [this, started = false]() mutable
        {
            if (!std::exchange(started, true))
                manager.StartCoroutine(Repeat(&log, 'r'));
        });
    Frame(1);
    EXPECT_EQ(log, "rr"); // in the tick that has started the coroutine, and in the late frame
    Frame(1);
    EXPECT_EQ(log, "rrrrr");
    Frame(0);
    EXPECT_EQ(log, "rrrrrrr");
}

static Enumerator WaitForTicks(std::string* log)
{
    co_yield YieldWaitForEndOfFrame();
    *log += 'l';
    co_yield YieldWaitForFixedUpdate();
    *log += 's';
    co_yield YieldWaitForUpdate();
    *log += 'f';
}

TEST_F(TimingManagerTest, CoroutinesCanWaitForATickOfOneType)
{
    const TimingFixedUpdate step([this] { log += '1'; });
    const TimingUpdate frame([this] { log += '2'; });
    const TimingLateUpdate late([this] { log += '3'; });
    const TimingCoroutine routine = manager.StartCoroutine(WaitForTicks(&log));
    Frame();
    Frame();
    EXPECT_EQ(log, "123l1s2f3");
    EXPECT_TRUE(routine.IsCompleted());
}

static Enumerator WaitFor(float seconds, bool* done)
{
    co_yield YieldWaitForSeconds(seconds);
    *done = true;
}

TEST_F(TimingManagerTest, TimedWaitsUseWholeMillisecondsOfRealTime)
{
    bool done = false, endless = false;
    manager.StartCoroutine(WaitFor(0.0015f, &done));
    manager.StartCoroutine(WaitFor(std::numeric_limits<float>::max(), &endless));
    Frame();
    Pass(0.0009);
    Frame();
    EXPECT_FALSE(done);
    Pass(0.0001);
    Frame();
    EXPECT_TRUE(done);
    Pass(1e9);
    Frame();
    EXPECT_FALSE(endless);
}

namespace
{
struct Held // counts the coroutine frames that haven't been freed
{
    int* count;
    explicit Held(int* count) : count(count) { ++*count; }
    Held(const Held& other) : Held(other.count) {}
    ~Held() { --*count; }
};
}

static Enumerator Hold(Held, TimingCoroutine* self)
{
    co_yield YieldNextTick();
    self->Complete();
    co_yield YieldWaitForSeconds(1); // never returns
    ADD_FAILURE();
}

TEST_F(TimingManagerTest, CoroutinesCanBeEndedFromInsideAndOutside)
{
    int held = 0;
    TimingCoroutine inside = manager.StartCoroutine(Hold(Held(&held), &inside));
    TimingCoroutine stopped = manager.StartCoroutine(Repeat(&log, 's'));
    TimingCoroutine completed = manager.StartCoroutine(Repeat(&log, 'c'));
    EXPECT_EQ(held, 1);
    Frame(0);
    Pass(5);
    manager.StopCoroutine(stopped);
    completed.Complete();
    log.clear();
    Frame(0);
    EXPECT_EQ(log, "");
    EXPECT_EQ(held, 0);
    manager.StopCoroutine(stopped); // no longer running
    manager.StopCoroutine({});
    Frame(0);
}

static Enumerator Throw()
{
    co_yield YieldNextTick();
    throw std::runtime_error("routine broke");
}

TEST_F(TimingManagerTest, FailedCoroutinesAreLoggedAndOthersContinue)
{
    const TimingCoroutine broken = manager.StartCoroutine(Throw());
    manager.StartCoroutine(Repeat(&log, 'r'));
    Frame(0);
    Frame(0);
    EXPECT_EQ(log, "rrrr");
    EXPECT_THAT(errors, ElementsAre("routine broke"));
    EXPECT_TRUE(broken.IsCompleted());
}

namespace
{
class Work : public SubscribableTask<Work>
{
public:
    bool atOnce = false;
    void Activate() override
    {
        SubscribableTask::Activate();
        if (atOnce)
            Complete();
    }
};
}

static Enumerator WaitForWork(std::shared_ptr<Work> work, std::string* log)
{
    YieldWaitForTask wait(work);
    co_yield wait;
    *log += wait.IsTaskCompleted() ? 'c' : wait.IsTaskFailed() ? 'f' : '?';
}

TEST_F(TimingManagerTest, CoroutinesCanAwaitATask)
{
    const auto quick = std::make_shared<Work>(), failing = std::make_shared<Work>();
    quick->atOnce = true;
    manager.StartCoroutine(WaitForWork(quick, &log));
    manager.StartCoroutine(WaitForWork(failing, &log));
    Frame();
    EXPECT_EQ(log, "c");
    failing->Fail();
    Frame();
    EXPECT_EQ(log, "cf");
}
