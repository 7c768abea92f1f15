#pragma once
#include <cstdint>

// What the frame loop moves and Clock shows. For the core's own sources only.
struct ClockHand
{
    double now = 0, unscaledNow = 0, physicsNow = 0;
    double stepRest = 0; // scaled time that no step has covered yet
    float frameTime = 0, unscaledFrameTime = 0, scale = 1, stepShare = 0;
    bool inStep = false;
    std::uint64_t frame = 0;
    std::int64_t calendar = -1; // -1: the system's
    double calendarSet = 0;
};
extern ClockHand clockHand;
