#include "app/RealTimeManager.h"

RealTimeManager& RealTimeManager::instance()
{
    return FirstUse(inst, "RealTimeManager");
}

Routine RealTimeManager::StartSyncIntarnetTime()
{
    co_return;
}

RoutineHandle RealTimeManager::Synchronise()
{
    return StartRoutine(StartSyncIntarnetTime());
}

DESCRIBE(RealTimeManager, Component);
