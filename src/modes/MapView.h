#pragma once
#include "engine/maths/Maths.h"
#include <vector>

// Projects a level onto a map that shows all of it from above, north up.
struct MapView
{
    Vector2 middle{0, 0}; // centre of the level, metres
    float size = 1;       // half of the visible height, metres
    Vector2 room{1, 1};   // size of the map, interface units

    MapView() = default;
    MapView(const std::vector<Vector2>& level, Vector2 room);
    Vector2 operator()(Vector2 place) const; // 0 to 1 on the map, from its lower left corner
    std::vector<Vector2> operator()(const std::vector<Vector2>& places) const;
    // Returns a line across the road, `length` interface units long.
    std::vector<Vector2> Across(Vector2 place, float yaw, float length) const;
};
