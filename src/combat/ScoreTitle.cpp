#include "combat/ScoreTitle.h"

#include "engine/animation/AnimationPlayer.h"
#include "engine/core/Clock.h"
#include "engine/interface/Text.h"

void ScoreTitle::OCShow()
{
    if (!enableAllScores)
        return;
    SimpleCachedObject::OCShow();
    if (animationTitle)
        animationTitle->Restart(animationTitle->clip);
}

void ScoreTitle::SetCountValues(int score, int bonusScore)
{
    StartRoutine(CountUp(score, bonusScore));
}

Routine ScoreTitle::CountUp(int score, int bonusScore)
{
    text->SetText(Join('+', score));
    co_yield Seconds(1);
    for (float share = 0; share < 1;)
    {
        share = Clamp01(share + Clock::FrameTime());
        text->SetText(Join('+', Truncate(float(score) + share * float(bonusScore))));
        co_yield NextFrame();
    }
}

void ScoreTitle::OnLateFrame()
{
    Owner().SetRotation(NoTurn);
}

DESCRIBE(ScoreTitle, SimpleCachedObject, animationTitle, text);
