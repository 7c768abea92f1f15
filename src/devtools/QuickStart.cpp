#include "devtools/QuickStart.h"

#include "app/LaunchOptions.h"
#include "engine/core/Templates.h"
#include "engine/core/World.h"
#include "modes/RaceMissionController.h"

void QuickStart::Begin(std::string_view scene)
{
    const Object* map = FindTemplate(scene);
    if (!map || !map->Get<GameMissionController>())
    {
        World::Load(scene);
        return;
    }
    GameMissionController& round = *Copy(*map).Get<GameMissionController>();
    round.ClientDriverRegistration(Driver::CreateDriver(round.TruckCar()));
    round.StartLoadingLevel(false);
    if (launchOptions.drive)
    {
        QuickStart& start = round.Owner().Add<QuickStart>();
        start.StartRoutine(start.Play());
    }
}

Routine QuickStart::Play()
{
    GameMissionController& round = *Owner().Get<GameMissionController>();
    while (!round.Me()->readyForStart)
        co_yield NextFrame();
    round.PreFirstTap();
    while (!round.IsPlay())
        co_yield NextFrame();
    RaceMissionController::PlayerReciveAI();
}

DESCRIBE(QuickStart, Component);
