#pragma once
#include "engine/core/Signal.h"
#include <cstdint>

// Fuel that refills over time. Rounds don't use it up: Consume() always succeeds.
class GasController
{
public:
    static inline Signal<> onConsume;

    int gasNow();                                 // refills first, then returns the fuel left
    float secondsBeforeOneGas = 0;                // until the next unit is refilled; outdated while the tank is full
    void AddGas(int count) { nowCount += count; } // may exceed the maximum
    void SetFull();
    bool Consume(int /*count*/) { return true; }

private:
    void UpdateTimeRefill();
    int nowCount = 0;
    std::int64_t lastUpdateTime = 0; // file time of the last refill
};
