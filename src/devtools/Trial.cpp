#include "devtools/Trial.h"

#include "engine/core/World.h"
#include "modes/GameMissionController.h"
#include "vehicle/PlayerInputReciver.h"

float Trial::RunUntil(const std::function<bool()>& isDone, float atMost)
{
    float time = 0;
    for (; time < atMost && !isDone(); time += Frame)
        World::RunFrame(Frame);
    return time;
}

void Trial::Enter(GameMissionController& round, bool inTruck)
{
    World::waitsForLoads = true;
    round.ClientDriverRegistration(Driver::CreateDriver(inTruck));
    round.StartLoadingLevel(false);
}

void Trial::Begin(GameMissionController& round)
{
    Enter(round);
    RunUntil([&] { return round.Me()->readyForStart; }, 5);
    round.PreFirstTap();
    RunUntil([&] { return round.IsPlay(); }, 20);
}

void Trial::LetGoOfControls()
{
    if (PlayerInputReciver::instance)
        PlayerInputReciver::instance->SetOn(false);
}
