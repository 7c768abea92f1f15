#include "spare/UI_dayTimer.h"

#include "engine/interface/Text.h"
#include "engine/storage/DateTime.h"
#include "engine/storage/Texts.h"

void UI_dayTimer::OnEnabled()
{
    StartRoutine(Count());
}

Routine UI_dayTimer::Count()
{
    const auto two = [](TimeSpan number) { return Join(number < 10 ? "0" : "", number); };
    for (;; co_yield Seconds(10))
    {
        const TimeSpan left = std::max<TimeSpan>(0, DateTime::Of(year, month, day) - DateTime::Now());
        Owner().Get<Text>()->SetText(Join(two(left / OneDay), Texts::Get("ID_sh2_day"), " ", two(left / OneHour % 24),
                                          ":", two(left / OneMinute % 60)));
    }
}

DESCRIBE(UI_dayTimer, Component, year, month, day);
