#include <gtest/gtest.h>

#include "Probe.h"

DESCRIBE(Probe, Component);

TEST_F(CoreTest, CallbacksRunInOrder)
{
    MakeProbe("a");
    EXPECT_EQ(Probe::Take(), "ac ae");
    Frame();
    EXPECT_EQ(Probe::Take(), "as ap af al");
}

TEST_F(CoreTest, ObjectsDeactivatedInOnCreatedAreNotEnabled)
{
    Probe::atCreated = [](Probe& probe) { probe.Owner().SetActive(false); };
    Object& a = MakeProbe("a");
    Frame();
    EXPECT_EQ(Probe::Take(), "ac");
    a.SetActive(true);
    Frame();
    EXPECT_EQ(Probe::Take(), "ae as ap af al");
}

TEST_F(CoreTest, ObjectsDestroyedInOnCreatedGetNoMoreCallbacks)
{
    Probe::atCreated = [](Probe& probe) { probe.Owner().Destroy(); };
    const Ref<Object> a = MakeProbe("a");
    EXPECT_FALSE(a);
    Frame();
    EXPECT_EQ(Probe::Take(), "ac");
}

TEST_F(CoreTest, ReactivationInOnDisabledTakesEffectAfterwards)
{
    Object& a = MakeProbe("a");
    MakeProbe("k", &a);
    Frame();
    Probe::Take();
    a.Get<Probe>()->inDisabled = [](Probe& probe) { probe.Owner().SetActive(true); };
    a.SetActive(false);
    EXPECT_TRUE(a.IsActive());
    EXPECT_EQ(Probe::Take(), "ad kd ae ke");
}

TEST_F(CoreTest, ParentsAndChildrenCanDeactivateEachOtherInOnEnabled)
{
    Object& a = MakeProbe("a", nullptr, false);
    Object& k = MakeProbe("k", &a);
    a.SetActive(true);
    a.SetActive(false);
    Probe::Take();

    k.Get<Probe>()->inEnabled = [&a](Probe&) { a.SetActive(false); };
    a.SetActive(true);
    EXPECT_EQ(Probe::Take(), "ae ke ad kd");
    EXPECT_FALSE(a.IsActive());

    k.Get<Probe>()->inEnabled = nullptr;
    a.Get<Probe>()->inEnabled = [&k](Probe&) { k.SetActive(false); };
    a.SetActive(true);
    EXPECT_EQ(Probe::Take(), "ae");
}

TEST_F(CoreTest, ReferencesToDestroyedObjectsAreNullExceptInLastCallbacks)
{
    Object& a = MakeProbe("a");
    const Ref<Probe> child = MakeProbe("k", &a).Get<Probe>();
    Frame();
    Probe::Take();
    bool readable = false;
    child->inDisabled = [&](Probe&) { readable = bool(child); };
    a.Destroy();
    EXPECT_EQ(Probe::Take(), "");
    EXPECT_FALSE(child);
    EXPECT_EQ(World::Find("a"), nullptr);
    EXPECT_TRUE(World::FindAll<Probe>().empty());
    EXPECT_THROW(child->SetOn(false), std::runtime_error);
    World::RunFrame(0);
    EXPECT_EQ(Probe::Take(), "ad kd ax kx");
    EXPECT_TRUE(readable);
}

TEST_F(CoreTest, ExceptionsInCallbacksAreLoggedAndIsolated)
{
    std::string error;
    LogSink before = SetLogSink(
        [&](LogLevel level, std::string_view line)
        {
            if (level == LogLevel::Error)
                error = line;
        });
    Object& level = NewObject("Level");
    MakeProbe("Meteor", &level).Get<Probe>()->inFrame = [](Probe&) { Ref<Probe>()->SetOn(true); };
    MakeProbe("b");
    Frame();
    SetLogSink(std::move(before));
    EXPECT_EQ(error, "error in Level/Meteor: Probe::OnFrame: null reference to a Probe");
    EXPECT_NE(Probe::Take().find("bf"), std::string::npos);
}

TEST_F(CoreTest, DisabledComponentsAreNotUpdated)
{
    Object& a = MakeProbe("a");
    Frame();
    Probe::Take();
    a.Get<Probe>()->SetOn(false);
    Frame();
    a.Get<Probe>()->SetOn(true);
    Frame();
    EXPECT_EQ(Probe::Take(), "ad ae ap af al");
}

TEST_F(CoreTest, ChildrenMoveWithTheirParents)
{
    Object& a = NewObject("a");
    Object& k = NewObject("k", &a);
    k.SetLocalPosition({0, 0, 2});
    k.SetLocalRotation(FromEuler(0, 30, 0));
    a.SetPose({10, 0, 0}, FromEuler(0, 90, 0));
    EXPECT_NEAR(k.Position().x, 12, 1e-4);
    EXPECT_NEAR(k.Yaw(), 120, 1e-2);
    k.SetParent(nullptr);
    a.SetPosition({0, 0, 0});
    EXPECT_NEAR(k.Position().x, 12, 1e-4);
    k.SetParent(&a);
    a.SetLocalScale({-1, 1, 1}); // mirrored: swaps left and right and reverses rotations
    EXPECT_NEAR(k.ToWorld({0, 0, 1}).z, k.Position().z + k.Forward().z, 1e-4);
    EXPECT_NEAR(k.ToWorld({0, 0, 1}).x, k.Position().x + k.Forward().x, 1e-4);
}

TEST_F(CoreTest, WatchedObjectsAreReportedOnceWhenTheyMove)
{
    Object& a = NewObject("a");
    Object& k = NewObject("k", &a);
    k.Watch();
    std::vector<Ref<Object>> moved;
    Object::SwapMoved(moved);
    a.SetPosition({1, 0, 0});
    a.SetPosition({2, 0, 0});
    Object::SwapMoved(moved);
    ASSERT_EQ(moved.size(), 1u);
    a.SetPoseQuietly({3, 0, 0}, NoTurn);
    Object::SwapMoved(moved);
    EXPECT_TRUE(moved.empty());
    a.SetPoseQuietly({4, 0, 0}, NoTurn);
    a.SetPosition({5, 0, 0}); // reported, although the pose was already out of date
    Object::SwapMoved(moved);
    EXPECT_EQ(moved.size(), 1u);
}
