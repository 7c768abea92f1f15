#include "ui/UI_dayTimer.h"

#include "engine/interface/Text.h"
#include "engine/storage/DateTime.h"
#include "engine/storage/Texts.h"

void UI_dayTimer::OnEnabled()
{
    StartRoutine(Count());
}

Routine UI_dayTimer::Count()
{
    const auto two = [](TimeSpan number) { return (number < 10 ? "0" : "") + std::to_string(number); };
    for (;; co_yield Seconds(10))
    {
        const TimeSpan left = std::max<TimeSpan>(0, DateTime::Of(year, month, day) - DateTime::Now());
        Owner().Get<Text>()->SetText(Join(two(left / OneDay), Texts::Get("ID_sh2_day"), " ",
                                          two(left % OneDay / OneHour), ":", two(left % OneHour / OneMinute)));
    }
}

DESCRIBE(UI_dayTimer, Component, year, month, day);
