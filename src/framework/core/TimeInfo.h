#pragma once
#include <cstdint>
#include <ctime>

namespace Vek
{
// The clocks of the online game. Timestamps are in milliseconds since the start of year 1.
class TimeInfo
{
public:
    // Local time of the device. It advances steadily: changes of the system clock or of daylight saving time while the
    // program runs don't affect it.
    static std::int64_t LocalTimestamp();
    // Estimated clock of the game server. Equal to the local time before the first synchronisation.
    static std::int64_t GlobalTimestamp() { return LocalTimestamp() + std::int64_t(_timeOffset); }
    static void SetGlobalTimestamp(std::int64_t value) { _timeOffset = double(value - LocalTimestamp()); }

    static double UnixTime();                          // seconds since 1970 in UTC, with fractions
    static std::tm UnixTimeToDateTime(double seconds); // local time

    // Real time since the first call, independent of game time.
    static std::int64_t RealMicroseconds() { return _realClock(); }
    static double RealSeconds() { return double(RealMicroseconds()) * 1e-6; }
    using RealClock = std::int64_t (*)();
    static void SetRealClock(RealClock clock); // for tests; null restores the system's clock

private:
    static std::int64_t SystemMicroseconds();
    static inline RealClock _realClock = SystemMicroseconds;
    static inline double _timeOffset = 0;
};
}
