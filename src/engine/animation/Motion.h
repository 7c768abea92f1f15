#pragma once
// Easing curves, which map elapsed time (0 to 1) to progress. Progress begins at 0 and ends at 1.
#include "engine/maths/Curve.h"
#include <cstdint>

enum class Motion : uint8_t
{
    Slide,   // starts fast, goes slightly too far (1.05) and comes back; the default in clips
    Flight,  // slow at both ends
    Pop,     // starts very fast, goes much too far (1.3) and comes back
    Straight // constant speed
};
const Curve& CurveOf(Motion motion);
