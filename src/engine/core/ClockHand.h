#pragma once
#include <cstdint>

// State behind Clock, advanced by World::RunFrame. For the core's own sources only.
struct ClockHand
{
    double now = 0, unscaledNow = 0, physicsNow = 0;
    double stepRest = 0; // scaled time that no physics step has covered yet
    float frameTime = 0, unscaledFrameTime = 0, scale = 1, stepShare = 0;
    bool inStep = false;
    std::uint64_t frame = 0;
    std::int64_t calendar = -1; // -1: uses the system clock
    double calendarSet = 0;
};
extern ClockHand clockHand;
