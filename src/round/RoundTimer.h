#pragma once
#include "framework/timing/Timing.h"

#include <cstdint>

// The round clock: seconds left. Online, the master's clock overrides it while sync is on.
class RoundTimer
{
public:
    void Enable(); // starts sending the time to the server, ten times per second
    void Destroy() { _updateTiming = {}; }
    float Value() const { return _value; }
    void SetValue(float seconds); // ignored while following the master
    void StartSync() { _handlingSync = true; }
    void StopSync() { _handlingSync = false; }
    void OnMasterRecievedTime(float seconds, std::int64_t timestamp); // timestamp: ms of the shared clock

private:
    bool IsFollowing() const;
    void OnUpdate();
    Vek::TimingUpdate _updateTiming;
    float _value = 0;
    bool _handlingSync = false;
    double _lastTimeStateWasSent = 0; // seconds of real time
};
