#pragma once
#include "engine/maths/Maths.h"
#include <cstdint>

enum class Anchor : uint8_t // point of a rectangle: a corner, the middle of a side, or the center
{
    TopLeft,
    Top,
    TopRight,
    Left,
    Middle,
    Right,
    BottomLeft,
    Bottom,
    BottomRight
};

// Returns the position of the point as fractions of width and height, from the lower left corner.
inline Vector2 ShareOf(Anchor anchor)
{
    return {float(int(anchor) % 3) / 2, 1 - float(int(anchor) / 3) / 2};
}
