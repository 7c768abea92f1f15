#include "engine/core/Clock.h"

#include "engine/core/ClockHand.h"

#include <chrono>

ClockHand clockHand;

namespace Clock
{
float FrameTime()
{
    return clockHand.inStep ? Step : clockHand.frameTime;
}

float UnscaledFrameTime()
{
    return clockHand.inStep ? Step : clockHand.unscaledFrameTime;
}

double Now()
{
    return clockHand.inStep ? clockHand.physicsNow : clockHand.now;
}

double UnscaledNow()
{
    return clockHand.unscaledNow;
}

float Scale()
{
    return clockHand.scale;
}

void SetScale(float scale)
{
    clockHand.scale = scale < 0 ? 0 : scale;
}

std::uint64_t Frame()
{
    return clockHand.frame;
}

float StepShare()
{
    return clockHand.stepShare;
}

std::int64_t Calendar()
{
    if (clockHand.calendar >= 0)
        return clockHand.calendar + std::int64_t((clockHand.unscaledNow - clockHand.calendarSet) * 1000);
    return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::system_clock::now().time_since_epoch())
        .count();
}

void SetCalendar(std::int64_t milliseconds)
{
    clockHand.calendar = milliseconds;
    clockHand.calendarSet = clockHand.unscaledNow;
}

void UseSystemCalendar()
{
    clockHand.calendar = -1;
}
}
