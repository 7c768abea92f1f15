#pragma once
#include "engine/core/Component.h"
#include "engine/storage/DateTime.h"

// The clock for loot boxes, fuel, events and daily rewards, which continue while the game is closed.
class RealTimeManager : public Component
{
public:
    static RealTimeManager& instance();
    static bool ready() { return true; } // always ready: it uses the local clock
    static DateTime Now() { return DateTime::Now(); }
    std::string error() const { return {}; }
    RoutineHandle Synchronise(); // co_yield it to wait until the clock is ready
    void DropRealTime() {}

private:
    Routine StartSyncIntarnetTime();
    static inline Ref<RealTimeManager> inst;
};
