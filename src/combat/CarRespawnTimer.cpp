#include "combat/CarRespawnTimer.h"

#include "engine/core/Clock.h"
#include "engine/interface/Image.h"

void CarRespawnTimer::SetTime(float fullTime, float boosterTime)
{
    StartRoutine(Run(fullTime, boosterTime));
}

Routine CarRespawnTimer::Run(float fullTime, float boosterTime)
{
    boosterPart->fill = boosterTime / fullTime;
    back->fill = 1 - boosterTime / fullTime;
    const float wait = fullTime - boosterTime;
    for (float passed = 0; passed < wait; co_yield NextFrame())
    {
        passed = Clamp(passed + Clock::FrameTime(), 0, wait);
        fillPart->fill = passed / fullTime;
    }
    OCHide();
}

void CarRespawnTimer::OnLateFrame()
{
    Owner().SetRotation(NoTurn);
}

DESCRIBE(CarRespawnTimer, SimpleCachedObject, fillPart, boosterPart, back);
