#pragma once
// A player for tests: starts with an empty folder at noon on a Wednesday, with all tutorials completed except the
// comics of deliveries and hunts.
#include "engine/core/World.h"
#include "engine/storage/Preferences.h"
#include "profile/Campaign.h"
#include "profile/Library.h"
#include "profile/MissionManager.h"
#include "profile/PlayerScript.h"
#include <gtest/gtest.h>

// Replaces the missions by fixed ones during its lifetime, so that tests don't depend on the balancing.
struct KnownMissions
{
    KnownMissions()
        : before(std::exchange(
              All(),
              {{{{{"", "FinishRaces", 1}, 50, -1}, {{"", "UseNitro", 3}, 50, -1}, {{"", "KillRocket", 1}, 50, -1}}, 60},
               {{{{"", "KillRam", 1}, 50, -1}, {{"", "UseNitro", 4}, 50, -1}, {{"", "CrashCactus", 2}, 50, -1}}, 80},
               {{{{"", "Goal", 1}, 50, -1}}, 110}}))
    {
    }
    ~KnownMissions() { All() = before; }
    static std::vector<MissionManager::MissionPrest>& All()
    {
        return const_cast<std::vector<MissionManager::MissionPrest>&>(MissionManager::MissionPrests());
    }
    const std::vector<MissionManager::MissionPrest> before;
};

// Offers more cups during its lifetime, all like the first one.
struct OfferedCups
{
    explicit OfferedCups(int count)
    {
        All().cups.resize(std::size_t(count), All().cups.front()), All().cupsOffered = count;
    }
    ~OfferedCups() { All() = before; }
    static MapsHolderData& All() { return const_cast<MapsHolderData&>(MapsHolderData::instance()); }
    const MapsHolderData before = All();
};

struct WithPlayer : testing::Test
{
    void SetUp() override
    {
        Files::SetPrivateFolder("");
        Preferences::Load();
        SetTime(DateTime::Of(2024, 5, 15, 12));
        Restart();
        Player().cariera.CompleteAllTutorials();
        Player().data.isNameEntered = true;
        Frame();
    }
    void TearDown() override
    {
        World::Reset();
        Clock::UseSystemCalendar();
    }

    static PlayerScript& Player() { return PlayerScript::playerScript(); }
    static Inventory& Items() { return Player().inventory(); }
    static Library& Catalogue() { return Library::instance(); }
    static void SetTime(DateTime now) { Clock::SetCalendar(now.Milliseconds()); }
    static void Pass(TimeSpan time) { SetTime(DateTime::Now() + time); }
    static void Frame() { World::RunFrame(0); }
    static void SkipQuickBoxes() // the first boxes after the tutorials
    {
        Player().cariera.UseDefaultSettings();
        Player().cariera.CompleteAllTutorials();
        for (int quick = 0; quick < 3; ++quick)
        {
            Items().AddLootBox(0);
            Items().RemoveLootBox(0);
        }
    }
    static void Restart() // discards unsaved changes
    {
        World::Reset();
        Preferences::Load();
        Library::Destroy();
    }
};
