// Connects the framework to the engine's main loop. Game servers have their own loop.
#include "framework/EngineLoop.h"

#include "engine/app/Application.h"
#include "engine/core/World.h"
#include "framework/core/TimeInfo.h"
#include "framework/core/WeakDelegate.h"
#include "framework/timing/TimingManager.h"

using namespace Vek;

static constexpr int BeforeSimulation = -100;
static double clockOffset = 0; // ms by which the shared clock is ahead of game time

double Vek::SharedTime()
{
    return clockOffset + Clock::Now() * 1000;
}

static void ReadClock()
{
    clockOffset = double(TimeInfo::GlobalTimestamp()) - (Clock::Now() + double(Application::behind)) * 1000;
}

static void Launch(ApplicationEvent::Type type)
{
    ApplicationEvent(type).Launch();
}

static const InvokeOnceHelper join(
    []
    {
        World::Join(Phase::Input, ReadClock);
        World::Join(
            Phase::Step, [] { TimingManager::Tick(TickType::PhysicsStep, Clock::FrameTime()); }, BeforeSimulation);
        World::Join(Phase::Frame, [] { TimingManager::Tick(TickType::Frame, Clock::FrameTime()); });
        World::Join(Phase::LateFrame, [] { TimingManager::Tick(TickType::LateFrame, Clock::FrameTime()); });

        using Type = ApplicationEvent::Type;
        World::onPaused.AddFree([](bool paused)
                                { Launch(paused ? Type::ApplicationPaused : Type::ApplicationResumed); });
        World::onFocus.AddFree([](bool focused)
                               { Launch(focused ? Type::ApplicationFocused : Type::ApplicationUnfocused); });
        World::onQuit.AddFree([] { Launch(Type::ApplicationQuit); });
    });
