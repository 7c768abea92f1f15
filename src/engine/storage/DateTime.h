#pragma once
#include <compare>
#include <cstdint>
#include <string>

// A length of time in steps of 100 nanoseconds.
using TimeSpan = std::int64_t;
inline constexpr TimeSpan OneSecond = 10'000'000, OneMinute = 60 * OneSecond, OneHour = 60 * OneMinute,
                          OneDay = 24 * OneHour;
inline constexpr TimeSpan SmallestSpan = INT64_MIN;
inline double InSeconds(TimeSpan span)
{
    return double(span) / OneSecond;
}

// A moment, or a day of the calendar. A new one is the smallest date, which stands for "never".
struct DateTime
{
    enum class Zone : std::uint8_t // the numbers are stored
    {
        Unknown, // a day: the same one in every zone
        Utc,
        Local
    };
    // Since 1 January of year 1. Those of a moment are in UTC, also of a local one: summer time moves no timer.
    TimeSpan ticks = 0;
    Zone zone = Zone::Unknown;

    static DateTime Now(); // local, by the game's calendar
    static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0); // local
    std::int64_t Milliseconds() const; // since 1970, as the calendar is set

    bool IsSet() const { return ticks != 0; }
    DateTime Date() const;
    int DayOfWeek() const;    // Sunday is 0
    std::string Text() const; // 2016-01-04 13:05:59

    // The two stored forms. A file time counts from 1601 and is always in UTC. The binary form keeps the zone in its
    // top two bits, so local moments are negative numbers.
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
    TimeSpan Utc() const;       // of a day: when it begins here
    TimeSpan WallClock() const; // what it shows then
};
