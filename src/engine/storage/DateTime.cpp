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

// Returns how far the local clock is ahead of UTC at a moment in UTC.
static TimeSpan Ahead(TimeSpan utc)
{
    const std::time_t seconds = (utc - Epoch1970) / OneSecond;
    std::tm parts{};
    return localtime_r(&seconds, &parts) ? parts.tm_gmtoff * OneSecond : 0;
}

DateTime DateTime::Now()
{
    return {Epoch1970 + Clock::Calendar() * OneMillisecond, Zone::Local};
}

std::int64_t DateTime::Milliseconds() const
{
    return (Utc() - Epoch1970) / OneMillisecond;
}

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second)
{
    const auto date = std::chrono::year(year) / month / day;
    const TimeSpan days = std::chrono::sys_days(date).time_since_epoch().count();
    const DateTime wallClock{Epoch1970 + days * OneDay + hour * OneHour + minute * OneMinute + second * OneSecond};
    return {wallClock.Utc(), Zone::Local};
}

TimeSpan DateTime::Utc() const
{
    if (zone != Zone::Unknown)
        return ticks;
    // The local offset depends on the UTC time that is being computed. A second lookup corrects the first, which can be
    // on the wrong side of a change to or from daylight saving time. If the change skips midnight, the results
    // alternate. The later one is the moment of the change, when the day begins.
    const TimeSpan utc = ticks - Ahead(ticks - Ahead(ticks));
    return std::max(utc, ticks - Ahead(utc));
}

TimeSpan DateTime::WallClock() const
{
    return zone == Zone::Local ? std::clamp<TimeSpan>(ticks + Ahead(ticks), 0, LastTick) : ticks;
}

DateTime DateTime::Date() const
{
    return {WallClock() / OneDay * OneDay};
}

int DateTime::DayOfWeek() const
{
    return int((WallClock() / OneDay + 1) % 7);
}

std::string DateTime::Text() const
{
    const TimeSpan shown = WallClock(), time = shown % OneDay;
    const std::chrono::year_month_day date(
        std::chrono::sys_days(std::chrono::days(shown / OneDay - Epoch1970 / OneDay)));
    char text[40];
    std::snprintf(text, sizeof text, "%04d-%02u-%02u %02d:%02d:%02d", int(date.year()), unsigned(date.month()),
                  unsigned(date.day()), int(time / OneHour), int(time / OneMinute % 60), int(time / OneSecond % 60));
    return text;
}

std::int64_t DateTime::ToFileTime() const
{
    return Utc() - Epoch1601;
}

DateTime DateTime::FromFileTime(std::int64_t time)
{
    return {std::clamp<TimeSpan>(time, 0, LastTick - Epoch1601) + Epoch1601, Zone::Local};
}

std::int64_t DateTime::ToBinary() const
{
    return std::int64_t(std::uint64_t(std::clamp<TimeSpan>(ticks, 0, LastTick)) | std::uint64_t(zone) << 62);
}

DateTime DateTime::FromBinary(std::int64_t stored)
{
    const TimeSpan ticks = std::min(TimeSpan(std::uint64_t(stored) & TickBits), LastTick);
    const auto kind = std::uint64_t(stored) >> 62;
    return {ticks, Zone(std::min<std::uint64_t>(kind, 2))};
}
