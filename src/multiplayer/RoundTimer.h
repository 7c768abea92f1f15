#pragma once

// The round clock: seconds left. Online, the master's clock rules while it is synchronised.
class RoundTimer
{
public:
    float Value() const { return _value; }
    void SetValue(float seconds) { _value = seconds; }
    void StartSync() { _handlingSync = true; }
    void StopSync() { _handlingSync = false; }

private:
    float _value = 0;
    bool _handlingSync = false;
};
