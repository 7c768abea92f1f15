#pragma once
#include "engine/maths/Maths.h"
#include <cstdint>

enum class Anchor : uint8_t // a place in a box: a corner, the middle of a side, or the middle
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

// As shares of width and height, from the lower left corner: 0, a half or 1.
inline Vector2 ShareOf(Anchor anchor)
{
    return {float(int(anchor) % 3) / 2, 1 - float(int(anchor) / 3) / 2};
}
