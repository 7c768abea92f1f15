#include "framework/core/TimeInfo.h"

#include <chrono>
#include <cmath>

namespace Vek
{
static std::int64_t Since1970() // milliseconds
{
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

static std::tm Local(std::time_t seconds)
{
    std::tm local{};
    localtime_r(&seconds, &local);
    return local;
}

std::int64_t TimeInfo::SystemMicroseconds()
{
    // Unlike the steady clock, CLOCK_BOOTTIME includes the time that the device was suspended. LocalTimestamp() would
    // otherwise be late afterwards.
    const auto read = []
    {
        std::timespec now{};
        clock_gettime(CLOCK_BOOTTIME, &now);
        return std::int64_t(now.tv_sec) * 1'000'000 + now.tv_nsec / 1000;
    };
    static const std::int64_t start = read();
    return read() - start;
}

void TimeInfo::SetRealClock(RealClock clock)
{
    _realClock = clock ? clock : SystemMicroseconds;
}

std::int64_t TimeInfo::LocalTimestamp()
{
    constexpr std::int64_t year1To1970 = 62'135'596'800'000;
    static const std::int64_t start = []
    {
        const std::int64_t now = Since1970();
        return year1To1970 + now + Local(now / 1000).tm_gmtoff * 1000 - SystemMicroseconds() / 1000;
    }();
    return start + RealMicroseconds() / 1000;
}

double TimeInfo::UnixTime()
{
    using namespace std::chrono;
    return duration<double>(system_clock::now().time_since_epoch()).count();
}

std::tm TimeInfo::UnixTimeToDateTime(double seconds)
{
    return Local(std::time_t(std::floor(seconds)));
}
}
