#include "tutorial/TutorialStep.h"

#include "engine/core/Clock.h"
#include "tutorial/PauseTutorialSystem.h"
#include "tutorial/TutorialController.h"

Routine TutorialStep::Launch(Ref<TutorialController> control)
{
    LogInfo("<color=red>Launch ", StepName(), "</color>");
    controller = control;
    co_yield StartRoutine(WaitCheckpoint(startCheckpoint));
    co_yield StartRoutine(ActionBody());
}

Routine TutorialStep::WaitCheckpoint(int index)
{
    if (index >= 0)
        co_yield controller->StartRoutine(controller->WaitForCheckpoint(index));
}

Routine TutorialStep::ActionBody()
{
    co_yield NextFrame();
}

Routine TutorialStep::WaitUnscaledTime(float seconds)
{
    for (float t = 0; t < seconds; t += controller->pause().IsMenuOpen() ? 0 : Clock::UnscaledFrameTime())
        co_yield NextFrame();
}

DESCRIBE(TutorialStep, Component, startCheckpoint);
