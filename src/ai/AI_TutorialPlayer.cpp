#include "ai/AI_TutorialPlayer.h"

#include "engine/core/Clock.h"
#include "engine/maths/Dice.h"
#include "round/Driver.h"
#include "vehicle/CarScript.h"

void AI_TutorialPlayer::Take(Driver& driver, Graph* roads)
{
    botPlayerIndex = driver;
    SetPublucGraph(roads);
    CheckGraph();
}

void AI_TutorialPlayer::OnEnabled()
{
    if (!botPlayerIndex || !car())
        return;
    car()->myAi = this;
    ResetWay(); // the player has driven the car in the meantime
    CheckWayEnd();
    MoveCurPos(); // the closest point might be behind the car
}

void AI_TutorialPlayer::OnFrame()
{
    const CarScript* const mine = car();
    if (!mine || mine->isDestroyed)
        return;
    dumping -= Clock::FrameTime() * Clock::Scale();
    if (dumping < 0)
    {
        CheckWayEnd();
        dumping = 0.1f * Dice::Float();
    }
    RunByWay();
}

DESCRIBE(AI_TutorialPlayer, AI_Race);
