#include "framework/shared_objects/VelocityBasedShareObject.h"
#include "spare/MonoSingleton.h"
#include "spare/TypeExtension.h"

#include "../FrameworkTest.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

using namespace Vek;
using testing::ElementsAre;

// A ball in an empty world. Most tests act as the remote client that owns it, and provide its states.
class ShareObjectTest : public FrameworkTest
{
protected:
    ShareObjectTest()
    {
        World::Reset();
        Physics::NewWorld();
        TimeInfo::SetGlobalTimestamp(start);
        ball = NewObject("ball");
        ball->Add<SphereCollider>();
        Body& made = ball->Add<Body>();
        made.SetGravity(false);
        body = made;
        Run(0.02f);
    }
    ~ShareObjectTest() override
    {
        World::Reset();
        TimeInfo::SetGlobalTimestamp(TimeInfo::LocalTimestamp());
    }
    void Run(float seconds)
    {
        for (int steps = int(seconds / 0.02f + 0.5f); steps > 0; --steps)
        {
            Pass(0.02);
            World::RunFrame(0.02f);
        }
    }
    static State At(std::int64_t time, Vector3 position, Vector3 velocity = Vector3(0))
    {
        return {1, start + time, position, NoTurn, velocity, Vector3(0)};
    }
    template <class Kind, class... More>
    std::unique_ptr<Kind> Share(More... more)
    {
        auto shared = std::make_unique<Kind>(
            1, *ball, [this] { return isSlave; }, [this](const State& state) { sent.push_back(state); }, more...);
        shared->Start();
        return shared;
    }

    static constexpr std::int64_t start = 63'900'000'000'000;
    Ref<Object> ball;
    Ref<Body> body;
    bool isSlave = true;
    std::vector<State> sent;
};

TEST_F(ShareObjectTest, SendsMovingObjectsThirtyTimesASecond)
{
    const auto shared = Share<ShareObject>();
    Run(1);
    EXPECT_TRUE(sent.empty());
    body->SetVelocity({3, 0, 0});
    Run(0.02f);
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(sent[0].Uid, 1);
    EXPECT_EQ(sent[0].Timestamp, TimeInfo::GlobalTimestamp());
    EXPECT_EQ(sent[0].Velocity, Vector3(3, 0, 0));
    Run(2); // at 50 FPS, every other frame sends a state
    EXPECT_NEAR(double(sent.size()), 51, 2);
    shared->Stop();
    Run(0.1f);
    const std::size_t count = sent.size();
    Run(0.1f);
    EXPECT_EQ(sent.size(), count);
}

TEST_F(ShareObjectTest, SendsNothingOnceItsObjectIsDestroyed)
{
    const auto shared = Share<ShareObject>();
    ball->Destroy(); // in the game, `shared` still exists until the end of the frame
    Pass(0.1);
    Frame();
    EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(ShareObjectTest, InterpolatesTheOwnersStatesWithADelay)
{
    const auto shared = Share<ShareObject>();
    shared->OnStateRecieved(At(-200, {0, 0, 10}));
    shared->OnStateRecieved(At(-100, {0, 0, 20}));
    shared->AdjustOwnerTime(start + 150); // 300 ms earlier is halfway between the two states
    Pass(-0.02);
    Run(0.02f);
    EXPECT_NEAR(ball->Position().z, 15 * 0.05f, 0.01f);

    shared->OnStateRecieved(At(-400, {0, 0, 99}));
    EXPECT_THAT(errors, ElementsAre("Received state out of order for: ball"));
    shared->AddState(At(-100, {0, 0, 30})); // same timestamp as the last state
    Run(0.02f);
    EXPECT_TRUE(std::isfinite(ball->Position().z));

    const float before = ball->Position().z;
    Pass(0.4); // the owner sends nothing
    Run(0.02f);
    EXPECT_EQ(ball->Position().z, before);
}

TEST_F(ShareObjectTest, StopsBodiesThatWouldBeExtrapolatedTooFar)
{
    const auto shared = Share<ShareObject>();
    shared->OnStateRecieved(At(0, {0, 0, 0}, {0, 0, 3}));
    shared->AdjustOwnerTime(start + 300 + 1000);
    Run(0.02f);
    EXPECT_GT(body->Velocity().z, 0.1f);
    shared->AdjustOwnerTime(start + 300 + 1400); // 4.2 m
    Run(0.02f);
    EXPECT_EQ(body->Velocity(), Vector3(0));
}

TEST_F(ShareObjectTest, TeleportsHoldUntilTheNextState)
{
    const auto shared = Share<ShareObject>();
    shared->OnStateRecieved(At(-50, {0, 0, 9}));
    shared->Teleport(start, {5, 0, 0}, NoTurn);
    shared->OnStateRecieved(At(0, {0, 0, 9})); // not newer than the teleport
    Run(0.04f);
    EXPECT_EQ(ball->Position(), Vector3(5, 0, 0));
    shared->OnStateRecieved(At(40, {7, 0, 0}));
    Run(0.02f);
    EXPECT_EQ(ball->Position(), Vector3(7, 0, 0)); // without interpolation
}

TEST_F(ShareObjectTest, OnlySlavesFollowTheOwnerUnlessSuspended)
{
    const auto shared = Share<VelocityBasedShareObject>(22);
    isSlave = false;
    shared->OnStateRecieved(At(0, {20, 0, 0}));
    isSlave = true;
    Run(0.1f);
    EXPECT_EQ(ball->Position(), Vector3(0));
    shared->Suspend(0.2f);
    shared->OnStateRecieved(At(100, {20, 0, 0}, {0, 0, 1}));
    Run(0.1f);
    EXPECT_EQ(ball->Position(), Vector3(0));
    Run(0.2f);
    EXPECT_NEAR(ball->Position().x, 20, 0.1f); // too far away to roll there, so it teleports
}

TEST_F(ShareObjectTest, BallConvergesToTheOwnersPosition)
{
    const auto shared = Share<VelocityBasedShareObject>(22);
    const auto owner = [](float seconds) { return Vector3(1 + 4 * seconds, 0, 2); };
    for (int tick = 0; tick < 200; ++tick) // 20 states a second, 60 to 70 ms old
    {
        const float now = 0.05f * float(tick);
        shared->OnStateRecieved(At(std::int64_t(now * 1000) - 60 + 20, owner(now - 0.06f), {4, 0, 0}));
        Run(tick % 2 ? 0.04f : 0.06f);
    }
    EXPECT_LT(Distance(ball->Position(), owner(10)), 0.1f);
    EXPECT_NEAR(body->Velocity().x, 4, 0.2f);
    Run(0.3f); // some states are lost
    EXPECT_LT(Distance(ball->Position(), owner(10.3f)), 0.1f);
}

TEST_F(ShareObjectTest, BallCatchesUpAfterAFreeze)
{
    const auto shared = Share<VelocityBasedShareObject>(22);
    shared->OnStateRecieved(At(20, {1, 0, 0}));
    Run(0.1f);
    Pass(3);
    World::RunFrame(3);
    shared->OnStateRecieved(At(3120, {30, 0, 0}));
    Run(0.02f);
    EXPECT_NEAR(ball->Position().x, 30, 0.1f);
}

TEST_F(ShareObjectTest, CarriedBallsIgnoreTheOwnersStates)
{
    const auto shared = Share<VelocityBasedShareObject>(22);
    body->SetKinematic(true);
    shared->OnStateRecieved(At(0, {20, 0, 0}, {3, 0, 0}));
    Run(0.1f);
    body->SetKinematic(false);
    Run(0.1f);
    EXPECT_EQ(ball->Position(), Vector3(0));
}

TEST_F(ShareObjectTest, BallDoesNotFollowTheOwnersStatesThroughWalls)
{
    const auto shared = Share<VelocityBasedShareObject>(22);
    Object& wall = NewObject("wall");
    wall.SetLayer(22);
    wall.SetPosition({2, 0, 0});
    wall.Add<BoxCollider>().SetBox(Vector3(0), {1, 20, 20});
    body->SetVelocity({10, 0, 3});
    for (int i = 0; i < 50 && body->Velocity().x > 5; ++i)
        Run(0.02f);
    EXPECT_NEAR(body->Velocity().x, 0, 0.01f);
    EXPECT_GT(body->Velocity().z, 1);                        // friction on the wall slows it down
    shared->OnStateRecieved(At(200, {4, 0, 1}, {10, 0, 3})); // the owner's ball has missed the wall
    Run(0.02f);
    EXPECT_NEAR(body->Velocity().x, 0, 0.7f);
    EXPECT_GT(body->Velocity().z, 1);
}

namespace ShareObjectTests
{
struct Referee : Component, MonoSingleton<Referee>
{
};
}
DESCRIBE(ShareObjectTests::Referee, Component);

TEST_F(ShareObjectTest, SingletonComponentsAreFoundOrCreated)
{
    using ShareObjectTests::Referee;
    EXPECT_FALSE(Referee::ExistOnScene());
    Referee& placed = NewObject("referee").Add<Referee>();
    EXPECT_TRUE(Referee::ExistOnScene());
    EXPECT_FALSE(Referee::IsInstantiated());
    EXPECT_EQ(&Referee::Instance(), &placed);
    placed.Owner().Destroy();
    EXPECT_FALSE(Referee::IsInstantiated());
    EXPECT_EQ(Referee::Instance().Owner().Name(), "ShareObjectTests::Referee");
    EXPECT_EQ(&Referee::Instance(), &Referee::Instance());
    EXPECT_THAT(TypeExtension::GetHierarchy(ClassOf<Referee>()),
                ElementsAre(&ClassOf<Referee>(), &ClassOf<Component>()));
    EXPECT_THAT(TypeExtension::GetHierarchy(ClassOf<Referee>(), true), ElementsAre(&ClassOf<Referee>()));
}
