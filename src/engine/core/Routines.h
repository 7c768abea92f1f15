#pragma once
#include "engine/core/Routine.h"

// Runs the routines of all components. For the core's own sources only.
class Routines
{
public:
    static RoutineHandle Start(Component& owner, Routine routine);
    static void StopAll(Component& owner);
    static void RunFrame();
    static void RunStep();
    static void RunFrameEnd();
    static void Counted(Component& owner, int change);
};
