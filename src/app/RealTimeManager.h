#pragma once
#include "engine/core/Component.h"
#include "engine/storage/DateTime.h"

// The clock for all that goes on while the game is closed: boxes, fuel, daily presents, offers.
class RealTimeManager : public Component
{
public:
    static RealTimeManager& instance();  // made on first use
    static bool ready() { return true; } // it asks no server
    static DateTime Now() { return DateTime::Now(); }
    std::string error() const { return {}; }
    RoutineHandle Synchronise(); // to wait for
    void DropRealTime() {}

private:
    Routine StartSyncIntarnetTime();
    static inline Ref<RealTimeManager> inst;
};
