#include "ui/UI_dayTimer.h"

#include "app/SpanText.h"
#include "engine/interface/Text.h"

void UI_dayTimer::OnEnabled()
{
    StartRoutine(Count());
}

Routine UI_dayTimer::Count()
{
    for (;; co_yield Seconds(1))
        Owner().Get<Text>()->SetText(SpanText(DateTime::Of(year, month, day) - DateTime::Now()));
}

DESCRIBE(UI_dayTimer, Component, year, month, day);
