#pragma once
#include "engine/core/Component.h"

class TutorialController;

// One lesson of a tutorial level. Several sit on the controller's object; their order there is the order of lessons.
class TutorialStep : public Component
{
public:
    int startCheckpoint = -1; // of the level: it begins when the player's car gets there; -1 begins at once

    Routine Launch(Ref<TutorialController> control); // from waiting for the checkpoint to the lesson's end
    virtual std::string_view StepName() const { return "unnamed step"; }

protected:
    virtual Routine WaitCheckpoint(int index);
    virtual Routine ActionBody(); // nothing more than the wait for its checkpoint
    Routine WaitUnscaledTime(float seconds);
    Ref<TutorialController> controller; // from its launch on
};
