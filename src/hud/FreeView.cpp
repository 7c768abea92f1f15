#include "hud/FreeView.h"

#include "engine/core/World.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Rectangle.h"
#include "modes/TrafficLight.h"

void FreeView::OnFrame()
{
    trafficLight->SetActive(World::FindOne<TrafficLight>());
}

std::vector<Rect> FreeView::Covered() const
{
    std::vector<Rect> areas;
    for (const Ref<Object>& cover : covers)
        if (cover && cover->IsActive())
            areas.push_back(Rectangle::Of(*cover).Pixels());
    return areas;
}

bool FreeView::Contains(const Rect& pixels) const
{
    const Vector2 screen = Canvas::ToPixels(Canvas::ScreenSize());
    const bool isOnScreen = pixels.x >= 0 && pixels.y >= 0 && pixels.Right() <= screen.x && pixels.Top() <= screen.y;
    return isOnScreen && std::ranges::none_of(Covered(), [&](const Rect& area) { return area.Overlaps(pixels); });
}

Vector2 FreeView::Beside(Vector2 place, float room) const
{
    const Vector2 screen = Canvas::ScreenSize();
    const float edge = room - 1; // places on the edge itself are inside, whatever was rounded
    const Rect inside{edge, edge, screen.x - 2 * edge, screen.y - 2 * edge};
    std::vector<Rect> taken;
    std::vector<float> columns{place.x}, rows{place.y}; // the nearest free place lies on two of them
    for (const Rect& area : Covered())
    {
        const Vector2 low = Canvas::ToUnits({area.x, area.y}) - room;
        const Vector2 high = Canvas::ToUnits({area.Right(), area.Top()}) + room;
        taken.push_back({low.x, low.y, high.x - low.x, high.y - low.y});
        columns.insert(columns.end(), {low.x - 1, high.x + 1});
        rows.insert(rows.end(), {low.y - 1, high.y + 1});
    }
    const auto isFree = [&](Vector2 p)
    { return inside.Contains(p) && std::ranges::none_of(taken, [&](const Rect& area) { return area.Contains(p); }); };
    if (isFree(place))
        return place;
    Vector2 nearest = place;
    float way = std::numeric_limits<float>::max();
    for (const float x : columns)
        for (const float y : rows)
            if (const float length = glm::distance(place, {x, y}); length < way && isFree({x, y}))
                way = length, nearest = {x, y};
    return nearest;
}

DESCRIBE(FreeView, Component, covers, trafficLight);
