#pragma once
// How things move in the interface: shares of the way over shares of the time.
#include "engine/maths/Curve.h"
#include <cstdint>

enum class Motion : uint8_t
{
    Slide,   // from and to the nearest edge; a little too far, then back
    Flight,  // of cards and coins: soft at both ends
    Pop,     // of badges, toasts and cards
    Straight // numbers that count, bars that fill
};
const Curve& CurveOf(Motion motion);
