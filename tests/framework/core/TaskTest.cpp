#include "framework/core/Task.h"

#include "../FrameworkTest.h"

using namespace Vek;
using testing::ElementsAre;

namespace
{
class Work : public SubscribableTask<Work>
{
public:
    explicit Work(std::string* log = nullptr, char name = 0) : log(log), name(name) {}
    void Activate() override
    {
        SubscribableTask::Activate();
        if (log)
            *log += name;
    }
    void Destroy() override
    {
        SubscribableTask::Destroy();
        ++destroyed;
    }
    int destroyed = 0;

private:
    std::string* log;
    char name;
};
}

class TaskTest : public FrameworkTest
{
protected:
    std::string log;
};

TEST_F(TaskTest, ReportsItsOutcomeOnceInOrder)
{
    Work work;
    EXPECT_EQ(work.CurrentState(), Task::State::Created);
    EXPECT_TRUE(work.FailReason().IsEmpty());
    work.AddOnFail(
        [&](Work& failed)
        {
            log += 'a' + failed.FailReason().Text();
            EXPECT_EQ(failed.CurrentState(), Task::State::Failed);
            EXPECT_EQ(failed.destroyed, 0);
            failed.AddOnFail([&](Work&) { log += "too late"; });
        });
    work.AddOnFail([&](Work&) { log += 'b'; });
    work.AddOnComplete([&](Work&) { log += 'c'; });
    work.Launch();
    EXPECT_EQ(work.CurrentState(), Task::State::Active);
    work.Fail(7);
    EXPECT_EQ(log, "a7b");
    EXPECT_EQ(work.destroyed, 1);
    EXPECT_TRUE(errors.empty());

    work.Complete(); // too late: logs an error, but still cleans up
    EXPECT_EQ(log, "a7b");
    EXPECT_EQ(work.destroyed, 2);
    EXPECT_THAT(errors, ElementsAre("State of task is not valid; CurrentState = Failed"));
}

TEST_F(TaskTest, LaunchingTwiceLogsAnError)
{
    Work work(&log, 'w');
    work.Launch();
    work.Launch();
    EXPECT_EQ(log, "ww");
    EXPECT_THAT(errors, ElementsAre("State of task is not valid; CurrentState = Active"));
    work.Fail();
    EXPECT_EQ(work.FailReason(), Task::FailReasonType::UnknownError);
}

namespace
{
struct Listener : Referable
{
    int heard = 0;
    void OnDone(Work&) { ++heard; }
};
}

TEST_F(TaskTest, SkipsHandlersOfDestroyedOwners)
{
    Work work;
    auto gone = std::make_unique<Listener>();
    Listener stays;
    work.AddOnComplete({gone.get(), &Listener::OnDone});
    work.AddOnComplete({&stays, &Listener::OnDone});
    work.Launch();
    gone.reset();
    work.Complete();
    EXPECT_EQ(stays.heard, 1);
}

TEST_F(TaskTest, LaunchedTasksLiveUntilTheyEnd)
{
    std::weak_ptr<Work> done, given;
    {
        const auto work = std::make_shared<Work>(), abandoned = std::make_shared<Work>();
        done = work, given = abandoned;
        work->Launch();
        abandoned->Launch();
    }
    ASSERT_FALSE(done.expired());
    done.lock()->Complete();
    EXPECT_TRUE(done.expired());
    given.lock()->Destroy();
    EXPECT_TRUE(given.expired());
}

TEST_F(TaskTest, SequencesRunInOrderAndStopAtAFailure)
{
    SequenceTask empty;
    EXPECT_TRUE(empty.IsEmpty());
    empty.Launch();
    EXPECT_EQ(empty.CurrentState(), Task::State::Completed);

    SequenceTask sequence;
    const auto a = std::make_shared<Work>(&log, 'a'), b = std::make_shared<Work>(&log, 'b'),
               c = std::make_shared<Work>(&log, 'c');
    sequence.Add(a);
    sequence.Add(b);
    sequence.Add(c);
    sequence.Launch();
    EXPECT_EQ(log, "a");
    a->Complete();
    EXPECT_EQ(log, "ab");
    b->Fail(3);
    EXPECT_EQ(log, "ab");
    EXPECT_EQ(sequence.FailReason(), Task::FailReasonType::UnknownError);
}
