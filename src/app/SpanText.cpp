#include "app/SpanText.h"

#include "engine/core/Log.h"
#include "engine/storage/Texts.h"

std::string SpanText(TimeSpan span)
{
    span = std::max<TimeSpan>(span, 0);
    const auto two = [](TimeSpan number) { return Join(number < 10 ? "0" : "", number); };
    const TimeSpan days = span / OneDay, hours = span / OneHour % 24, minutes = span / OneMinute % 60;
    std::string text = days > 0 ? Join(days, " ", Texts::Get("ID_sh2_day"), " ") : "";
    text += days + hours > 0 ? Join(hours, ":", two(minutes)) : Join(minutes);
    return text + ":" + two(span / OneSecond % 60);
}
