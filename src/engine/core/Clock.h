#pragma once
#include <cstdint>

// Game time in seconds, constant within a frame. During a physics step, FrameTime() is the length of a step and Now()
// the physics time. At scale 0, physics, scaled waits and most animations stop, but OnFrame is still called.
namespace Clock
{
inline constexpr float Step = 0.02f; // length of a physics step

float FrameTime();
float UnscaledFrameTime();
double Now(); // scaled, since the game started
double UnscaledNow();
float Scale();
void SetScale(float scale);
std::uint64_t Frame();
float StepShare(); // position of this frame between the last two physics steps, 0 to 1; used to interpolate poses

// Milliseconds since 1970 (UTC). After SetCalendar, as in tests and headless runs, the calendar advances with unscaled
// game time.
std::int64_t Calendar();
void SetCalendar(std::int64_t milliseconds);
void UseSystemCalendar();
}
