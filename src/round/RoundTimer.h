#pragma once
#include "framework/timing/Timing.h"

#include <cstdint>

// The round clock: seconds left. Online, the master's clock rules while it is synchronised.
class RoundTimer
{
public:
    void Enable(); // tells the server, ten times a second
    void Destroy() { _updateTiming = {}; }
    float Value() const { return _value; }
    void SetValue(float seconds); // a follower's own countdown changes nothing
    void StartSync() { _handlingSync = true; }
    void StopSync() { _handlingSync = false; }
    void OnMasterRecievedTime(float seconds, std::int64_t timestamp); // ms of the shared clock

private:
    bool IsFollowing() const;
    void OnUpdate();
    Vek::TimingUpdate _updateTiming;
    float _value = 0;
    bool _handlingSync = false;
    double _lastTimeStateWasSent = 0; // s of real time
};
