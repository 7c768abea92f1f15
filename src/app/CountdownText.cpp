#include "app/CountdownText.h"

#include "engine/core/Log.h"
#include "engine/storage/Texts.h"

std::string CountdownText(TimeSpan left)
{
    left = std::max<TimeSpan>(left, 0);
    const auto two = [](TimeSpan number) { return Join(number < 10 ? "0" : "", number); };
    const TimeSpan days = left / OneDay;
    return Join(days > 0 ? Join(days, Texts::Get("ID_sh2_day"), " ") : "", two(left / OneHour % 24), ":",
                two(left / OneMinute % 60), ":", two(left / OneSecond % 60));
}
