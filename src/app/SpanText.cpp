#include "app/SpanText.h"

#include "engine/core/Log.h"
#include "engine/storage/Texts.h"

std::string SpanText(TimeSpan span)
{
    span = std::max<TimeSpan>(span, 0);
    char time[16];
    std::snprintf(time, sizeof time, "%02d:%02d:%02d", int(span / OneHour % 24), int(span / OneMinute % 60),
                  int(span / OneSecond % 60));
    const std::int64_t days = span / OneDay;
    return days > 0 ? Join(days, " ", Texts::Get("ID_sh2_day"), " ", time) : time;
}
