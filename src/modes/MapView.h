#pragma once
#include "engine/maths/Maths.h"
#include <vector>

// How a level lies on a map: all of it, from above, north up.
struct MapView
{
    Vector2 middle{0, 0}; // of the level, metres
    float size = 1;       // half the height that is seen, metres
    Vector2 room{1, 1};   // of the map, units

    MapView() = default;
    MapView(const std::vector<Vector2>& level, Vector2 room);
    Vector2 operator()(Vector2 place) const; // share of the map, from its lower left corner
    std::vector<Vector2> operator()(const std::vector<Vector2>& places) const;
    std::vector<Vector2> Across(Vector2 place, float yaw, float length) const; // a line over the road, units
};
