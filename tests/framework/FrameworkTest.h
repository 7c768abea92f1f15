#pragma once
#include "engine/core/Log.h"
#include "framework/core/Log.h"
#include "framework/core/TimeInfo.h"
#include "framework/timing/TimingManager.h"
#include "multiplayer/MultiplayerApplication.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

// Gives each test a new TimingManager, captures the framework's log, and stops real time except for Pass().
class FrameworkTest : public testing::Test
{
public:
    FrameworkTest()
    {
        now = 0;
        Vek::TimeInfo::SetRealClock([] { return now; });
        Vek::Log::SetForceEngineLog(true);
        before = SetLogSink([this](LogLevel level, std::string_view line)
                            { (level == LogLevel::Error ? errors : lines).emplace_back(line); });
        Vek::GlobalContext::ResetInstance();
        Vek::GlobalContext::Instance().Add<Vek::TimingManager>();
    }
    ~FrameworkTest() override
    {
        Vek::GlobalContext::ResetInstance();
        Dromvex::Client::MultiplayerApplication::ResetInstance(); // so that the game's next scene creates its managers
        SetLogSink(before);
        Vek::Log::SetForceEngineLog(false);
        Vek::TimeInfo::SetRealClock(nullptr);
    }

    static void Pass(double seconds) { now += std::int64_t(seconds * 1e6); }
    static void Frame(int steps = 1, float frameTime = 0.02f)
    {
        for (int i = 0; i < steps; ++i)
            Vek::TimingManager::Tick(Vek::TickType::PhysicsStep, 0.02f);
        Vek::TimingManager::Tick(Vek::TickType::Frame, frameTime);
        Vek::TimingManager::Tick(Vek::TickType::LateFrame, frameTime);
    }

    std::vector<std::string> lines, errors;

private:
    static inline std::int64_t now = 0; // microseconds
    LogSink before;
};
