#include "devtools/QuickStart.h"

#include "app/AudioSystemManager.h"
#include "app/LaunchOptions.h"
#include "devtools/Autoplay.h"
#include "devtools/DeliveryTrial.h"
#include "devtools/OnlineDriver.h"
#include "engine/core/DataFolder.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "flow/GameCacher.h"
#include "modes/RaceMissionController.h"
#include "profile/PlayerScript.h"
#include "tutorial/TutorialReceMissionController.h"
#include <cstdio>

static const GameMissionController* RoundOf(std::string_view scene)
{
    const Object* map = FindTemplate(scene);
    return map ? map->Get<GameMissionController>() : nullptr;
}

bool QuickStart::Knows(std::string_view scene)
{
    return RoundOf(scene) || ReadData(Join("scenes/", scene, ".txt"));
}

static bool IsTrack(std::string_view scene)
{
    return ReadData(Join("scenes/", scene, ".txt")).value_or("").find("MapInfo") != std::string::npos;
}

void QuickStart::Begin(std::string_view scene)
{
    if (!launchOptions.online.empty())
        return OnlineDriver::Begin(scene, launchOptions.online);
    GameCacher::ApplyLanguage();
    Dromvex::Client::Autoplay::BeginIfWanted();
    const bool fight = launchOptions.fight && IsTrack(scene);
    const GameMissionController* map = RoundOf(fight ? "TestFight" : scene);
    if (!map)
    {
        World::Load(scene);
        return;
    }
    if (map->Owner().Get<TutorialReceMissionController>())
        return TutorialReceMissionController::Launch("");
    AudioSystemManager::InitAudio(); // normally done while the logo is shown
    GameMissionController& round = *Copy(map->Owner()).Get<GameMissionController>();
    if (fight)
        round.levelName = scene;
    round.ClientDriverRegistration(Driver::CreateDriver(round.TruckCar()));
    round.StartLoadingLevel(false);
    if (launchOptions.drive)
    {
        QuickStart& start = round.Owner().Add<QuickStart>();
        start.StartRoutine(start.Play(!fight));
    }
}

Routine QuickStart::Play(bool withAutopilot)
{
    GameMissionController& round = *Owner().Get<GameMissionController>();
    while (!round.Me()->readyForStart)
        co_yield NextFrame();
    round.PreFirstTap();
    while (!round.IsPlay())
        co_yield NextFrame();
    if (round.TruckCar())
    {
        co_yield NextFrame(); // the autopilot needs one more frame to stop
        DeliveryTrial::TakeWheel(DeliveryTrial::Who::Practised);
    }
    else if (withAutopilot)
        RaceMissionController::PlayerReciveAI();
}

void QuickStart::OnQuit()
{
    GameMissionController& round = *Owner().Get<GameMissionController>();
    std::vector<const Driver*> drivers; // finished drivers first, then the others in their current order
    for (const auto& result : round.resultPlayers)
        drivers.push_back(result.get());
    for (const Ref<Driver>& driver : round.GetRacers())
        if (std::ranges::none_of(drivers, [&](const Driver* one) { return one->index == driver->index; }))
            drivers.push_back(driver.Get());
    int place = 0;
    for (const Driver* driver : drivers)
    {
        std::printf("%d. %s", ++place, driver->name.c_str());
        if (driver->endRaceTime > 0 && !driver->DNF)
            std::printf(", %.1f s", double(driver->endRaceTime));
        if (driver->scores > 0)
            std::printf(", %.0f points", double(driver->scores));
        std::printf(", %d knock-outs\n", driver->LvlKill);
    }
}

DESCRIBE(QuickStart, Component);
