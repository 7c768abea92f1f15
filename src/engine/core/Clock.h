#pragma once
#include <cstdint>

// Game time in seconds. Constant within a frame; inside physics callbacks the frame time is the step,
// and "now" the physics clock. At scale 0 physics and scaled waits stand, all else goes on.
namespace Clock
{
inline constexpr float Step = 0.02f; // of physics

float FrameTime();
float UnscaledFrameTime();
double Now(); // scaled, since the start
double UnscaledNow();
float Scale();
void SetScale(float scale);
std::uint64_t Frame(); // counts frames
float StepShare();     // how far the frame lies between the last two steps, 0 to 1: drawn poses blend by it

// The calendar, in milliseconds since 1970 (UTC). Tests and headless runs set it; it then goes on by game time.
std::int64_t Calendar();
void SetCalendar(std::int64_t milliseconds);
void UseSystemCalendar();
}
