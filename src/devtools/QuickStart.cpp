#include "devtools/QuickStart.h"

#include "app/LaunchOptions.h"
#include "engine/core/Files.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "modes/RaceMissionController.h"

static bool IsTrack(std::string_view scene)
{
    return ReadData(Join("scenes/", scene, ".txt")).value_or("").find("MapInfo") != std::string::npos;
}

void QuickStart::Begin(std::string_view scene)
{
    const bool fight = launchOptions.fight && IsTrack(scene);
    const Object* map = FindTemplate(fight ? "TestFight" : scene);
    if (!map || !map->Get<GameMissionController>())
    {
        World::Load(scene);
        return;
    }
    GameMissionController& round = *Copy(*map).Get<GameMissionController>();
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
    if (withAutopilot)
        RaceMissionController::PlayerReciveAI();
}

DESCRIBE(QuickStart, Component);
