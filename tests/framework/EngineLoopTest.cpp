#include "FrameworkTest.h"

#include "engine/core/World.h"

using namespace Vek;

class EngineLoopTest : public FrameworkTest
{
};

TEST_F(EngineLoopTest, EngineFramesTickTheFramework)
{
    std::string log;
    const auto write = [&](char letter) { log += Join(letter, TimingManager::DeltaTime(), " "); };
    const TimingUpdate frame([&] { write('f'); });
    const TimingFixedUpdate step([&] { write('s'); });
    const TimingLateUpdate late([&] { write('l'); });
    World::Reset();
    World::RunFrame(0.05f);
    EXPECT_EQ(log, "s0.02 s0.02 f0.05 l0.05 ");
}

TEST_F(EngineLoopTest, ApplicationStateChangesAreSentAsEvents)
{
    std::vector<int> types;
    EventObserver<ApplicationEvent> observer;
    observer.Subscribe([&](ApplicationEvent& event) { types.push_back(int(event.EventType)); });
    World::NotifyPaused(true);
    World::NotifyPaused(false);
    World::NotifyFocus(true);
    World::NotifyFocus(false);
    World::NotifyQuit();
    EXPECT_THAT(types, testing::ElementsAre(0, 1, 2, 3, 4));
}
