#pragma once
// Easing curves for the interface. They turn the share of time that has passed into the share of the way, 0 to 1.
#include "engine/maths/Curve.h"
#include <cstdint>

enum class Motion : uint8_t
{
    Slide,   // from and to the nearest screen edge: goes slightly too far, then back
    Flight,  // cards and coins: slow at both ends
    Pop,     // badges, toasts and cards
    Straight // numbers that count, bars that fill
};
const Curve& CurveOf(Motion motion);
