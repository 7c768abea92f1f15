#include "app/RealTimeManager.h"

RealTimeManager& RealTimeManager::instance()
{
    return FirstUse(inst, "RealTimeManager");
}

Routine RealTimeManager::StartSyncIntarnetTime()
{
    co_return; // nothing to do: the local clock is used
}

RoutineHandle RealTimeManager::Synchronise()
{
    return StartRoutine(StartSyncIntarnetTime());
}

DESCRIBE(RealTimeManager, Component);
