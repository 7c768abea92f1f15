#include "engine/storage/DateTime.h"

#include "engine/core/Clock.h"
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>

static constexpr TimeSpan Epoch1601 = 584388 * OneDay;
static constexpr TimeSpan Epoch1970 = 719162 * OneDay;
static constexpr TimeSpan OneMillisecond = OneSecond / 1000;
static constexpr TimeSpan LastTick = 3652059 * OneDay - 1; // the end of year 9999
static constexpr std::uint64_t TickBits = 0x3FFFFFFFFFFFFFFF;

// What the local clock is ahead of UTC at a moment given in UTC.
static TimeSpan Ahead(TimeSpan utc)
{
    const std::time_t seconds = (utc - Epoch1970) / OneSecond;
    std::tm parts{};
    return localtime_r(&seconds, &parts) ? parts.tm_gmtoff * OneSecond : 0;
}

DateTime DateTime::Now()
{
    return DateTime{Epoch1970 + Clock::Calendar() * OneMillisecond, Zone::Utc}.Local();
}

std::int64_t DateTime::Milliseconds() const
{
    return (Utc().ticks - Epoch1970) / OneMillisecond;
}

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second)
{
    const auto date = std::chrono::year(year) / month / day;
    const TimeSpan days = std::chrono::sys_days(date).time_since_epoch().count();
    return {Epoch1970 + days * OneDay + hour * OneHour + minute * OneMinute + second * OneSecond, Zone::Local};
}

DateTime DateTime::Utc() const
{
    if (zone == Zone::Utc)
        return *this;
    // Twice, because the first look may fall on the other side of a change of summer time.
    const TimeSpan utc = ticks - Ahead(ticks - Ahead(ticks));
    return {std::clamp<TimeSpan>(utc, 0, LastTick), Zone::Utc};
}

DateTime DateTime::Local() const
{
    if (zone != Zone::Utc)
        return {ticks, Zone::Local};
    return {std::clamp<TimeSpan>(ticks + Ahead(ticks), 0, LastTick), Zone::Local};
}

std::string DateTime::Text() const
{
    const std::chrono::year_month_day date(
        std::chrono::sys_days(std::chrono::days((ticks / OneDay) - Epoch1970 / OneDay)));
    const TimeSpan time = ticks % OneDay;
    char text[40];
    std::snprintf(text, sizeof text, "%04d-%02u-%02u %02d:%02d:%02d", int(date.year()), unsigned(date.month()),
                  unsigned(date.day()), int(time / OneHour), int(time / OneMinute % 60), int(time / OneSecond % 60));
    return text;
}

std::int64_t DateTime::ToFileTime() const
{
    return Utc().ticks - Epoch1601;
}

DateTime DateTime::FromFileTime(std::int64_t time)
{
    return DateTime{std::clamp<TimeSpan>(time, 0, LastTick - Epoch1601) + Epoch1601, Zone::Utc}.Local();
}

std::int64_t DateTime::ToBinary() const
{
    const TimeSpan stored = zone == Zone::Local ? Utc().ticks : ticks;
    return std::int64_t((std::uint64_t(stored) & TickBits) | std::uint64_t(zone) << 62);
}

DateTime DateTime::FromBinary(std::int64_t stored)
{
    const TimeSpan ticks = std::min(TimeSpan(std::uint64_t(stored) & TickBits), LastTick);
    const auto kind = std::uint64_t(stored) >> 62;
    if (kind >= 2)
        return DateTime{ticks, Zone::Utc}.Local();
    return {ticks, Zone(kind)};
}
