#pragma once
#include "engine/core/Signal.h"
#include <cstdint>

// Fuel that comes back with time. Rounds ask for it and always get it.
class GasController
{
public:
    static inline Signal<> onConsume;

    int gasNow();                                 // after what has come back since the last look
    float secondsBeforeOneGas = 0;                // until the next unit; 0 when full
    void AddGas(int count) { nowCount += count; } // may go beyond the maximum
    void SetFull();
    bool Consume(int /*count*/) { return true; }

private:
    void UpdateTimeRefill();
    int nowCount = 0;
    std::int64_t lastUpdateTime = 0; // file time of the last unit
};
