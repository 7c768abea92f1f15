#include "modes/MapView.h"

MapView::MapView(const std::vector<Vector2>& level, Vector2 room) : room(room)
{
    Vector2 low = level.at(0), high = low;
    for (const Vector2 place : level)
        low = glm::min(low, place), high = glm::max(high, place);
    middle = (low + high) / 2.f;
    size = std::max(high.y - low.y, (high.x - low.x) * room.y / room.x) / 2;
}

Vector2 MapView::operator()(Vector2 place) const
{
    return (place - middle) / (2 * size) * Vector2(room.y / room.x, 1) + 0.5f;
}

std::vector<Vector2> MapView::operator()(const std::vector<Vector2>& places) const
{
    std::vector<Vector2> shares;
    for (const Vector2 place : places)
        shares.push_back((*this)(place));
    return shares;
}

std::vector<Vector2> MapView::Across(Vector2 place, float yaw, float length) const
{
    const Vector3 right = Turn(yaw, Up) * Right * (length * size / room.y);
    const Vector2 side{right.x, right.z};
    return (*this)(std::vector{place - side, place + side});
}
