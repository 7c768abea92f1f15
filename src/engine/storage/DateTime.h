#pragma once
#include <compare>
#include <cstdint>
#include <string>

// A duration in units of 100 nanoseconds.
using TimeSpan = std::int64_t;
inline constexpr TimeSpan OneSecond = 10'000'000, OneMinute = 60 * OneSecond, OneHour = 60 * OneMinute,
                          OneDay = 24 * OneHour;
inline constexpr TimeSpan SmallestSpan = INT64_MIN;
inline double InSeconds(TimeSpan span)
{
    return double(span) / OneSecond;
}

// A moment, or a calendar day. The default value is the earliest date and means "never".
struct DateTime
{
    enum class Zone : std::uint8_t // the numbers are stored in files
    {
        Unknown, // a calendar day, the same in every time zone
        Utc,
        Local
    };
    // Since 1 January of year 1. Moments are stored in UTC even if `zone` is Local, so that daylight saving time
    // doesn't shift timers.
    TimeSpan ticks = 0;
    Zone zone = Zone::Unknown;

    static DateTime Now(); // local; uses Clock::Calendar
    static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0); // local
    std::int64_t Milliseconds() const; // since 1970, like Clock::Calendar

    bool IsSet() const { return ticks != 0; }
    DateTime Date() const;
    int DayOfWeek() const;    // Sunday is 0
    std::string Text() const; // 2016-01-04 13:05:59

    // The two formats in files. A file time counts from 1601 and is always in UTC. The binary format has the zone in
    // its top two bits, which makes local moments negative.
    std::int64_t ToFileTime() const;
    static DateTime FromFileTime(std::int64_t time); // local
    std::int64_t ToBinary() const;
    static DateTime FromBinary(std::int64_t stored);

    friend DateTime operator+(DateTime date, TimeSpan span) { return {date.ticks + span, date.zone}; }
    friend DateTime operator-(DateTime date, TimeSpan span) { return {date.ticks - span, date.zone}; }
    friend TimeSpan operator-(DateTime a, DateTime b)
    {
        return a.zone == b.zone ? a.ticks - b.ticks : a.Utc() - b.Utc();
    }
    friend bool operator==(DateTime a, DateTime b) { return a - b == 0; }
    friend std::strong_ordering operator<=>(DateTime a, DateTime b) { return a - b <=> 0; }

private:
    TimeSpan Utc() const;       // for a calendar day: the moment when it begins in the local time zone
    TimeSpan WallClock() const; // date and time as a clock in this value's zone shows them
};
