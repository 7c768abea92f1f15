#pragma once
// Easing curves for the interface. They turn the share of time that has passed into the share of the way, from 0 to 1.
// Slide and Pop go beyond 1 on the way.
#include "engine/maths/Curve.h"
#include <cstdint>

enum class Motion : uint8_t
{
    Slide,   // panels, from and to the nearest screen edge; the default in clips
    Flight,  // cards and coins: slow at both ends
    Pop,     // badges, toasts and cards
    Straight // numbers that count, bars that fill
};
const Curve& CurveOf(Motion motion);
