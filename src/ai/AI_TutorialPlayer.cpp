#include "ai/AI_TutorialPlayer.h"

#include "engine/core/Clock.h"
#include "engine/maths/Dice.h"
#include "vehicle/CarScript.h"

void AI_TutorialPlayer::OnEnabled()
{
    if (!botPlayerIndex)
        return;
    way.clear();
    myPos = -1;
    CheckWayEnd();
    MoveCurPos();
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
