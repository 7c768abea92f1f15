#include "app/RealTimeManager.h"

RealTimeManager& RealTimeManager::instance()
{
    return FirstUse(inst, "RealTimeManager");
}

Routine RealTimeManager::StartSyncIntarnetTime()
{
    co_return; // the device's own clock is good enough
}

RoutineHandle RealTimeManager::Synchronise()
{
    return StartRoutine(StartSyncIntarnetTime());
}

DESCRIBE(RealTimeManager, Component);
