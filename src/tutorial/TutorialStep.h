#pragma once
#include "engine/core/Component.h"

class TutorialController;

// One step of a lesson. The steps are on the same object as the controller, and run in their order there.
class TutorialStep : public Component
{
public:
    int startCheckpoint = -1; // starts when the player's car reaches that checkpoint; -1: at once

    Routine Launch(Ref<TutorialController> control); // waits for the checkpoint, then runs the step
    virtual std::string_view StepName() const { return "unnamed step"; }

protected:
    virtual Routine WaitCheckpoint(int index);
    virtual Routine ActionBody(); // does nothing by default
    Routine WaitUnscaledTime(float seconds);
    Ref<TutorialController> controller; // set by Launch
};
