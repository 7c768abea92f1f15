#pragma once
#include <cstdint>
#include <ctime>

namespace Vek
{
// The clocks of the online game, in whole milliseconds since the start of year 1.
class TimeInfo
{
public:
    // The device's local time. It goes on evenly: a change of the device's clock or of summer time in the middle of a
    // round does not move it.
    static std::int64_t LocalTimestamp();
    // The game server's clock, as far as it is known; equal to the local one before the first synchronisation.
    static std::int64_t GlobalTimestamp() { return LocalTimestamp() + std::int64_t(_timeOffset); }
    static void SetGlobalTimestamp(std::int64_t value) { _timeOffset = double(value - LocalTimestamp()); }

    static double UnixTime();                          // seconds since 1970, UTC, with their fraction
    static std::tm UnixTimeToDateTime(double seconds); // local

    // Real time since the start of the program, whatever the game's own time does.
    static std::int64_t RealMicroseconds() { return _realClock(); }
    static double RealSeconds() { return double(RealMicroseconds()) * 1e-6; }
    using RealClock = std::int64_t (*)();
    static void SetRealClock(RealClock clock); // for tests; none: the system's

private:
    static std::int64_t SystemMicroseconds();
    static inline RealClock _realClock = SystemMicroseconds;
    static inline double _timeOffset = 0;
};
}
