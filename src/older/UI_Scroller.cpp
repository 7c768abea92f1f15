#include "older/UI_Scroller.h"

#include "engine/core/Clock.h"
#include "engine/physics/Collider.h"

void UI_Scroller::AddSpriteRenderer(Object* item)
{
    if (!item)
        return;
    objects.emplace_back(item);
    item->SetParent(&Owner());
    item->SetRotation(Owner().Rotation());
    needToUpdateVisual = true;
}

void UI_Scroller::Clear()
{
    for (; !objects.empty(); objects.pop_back())
        objects.back()->Destroy();
    needToUpdateVisual = true;
}

void UI_Scroller::SetCurrentItem(int itemIndex)
{
    currentObject = itemIndex >= 0 && itemIndex < int(objects.size()) ? itemIndex : 0;
    needToUpdateVisual = true;
    IndexChanded();
}

float UI_Scroller::Height() const
{
    return Owner().Get<BoxCollider>()->Size().y;
}

void UI_Scroller::DragScroll(float by)
{
    dragVal += by / float(placesCount + 1) / Height();
    needToUpdateVisual = true;
}

void UI_Scroller::TouchMove(Vector2 pixels)
{
    TouchRecivers2d::TouchMove(pixels);
    DragScroll(pixels.y);
}

void UI_Scroller::TouchMoveTo(Vector2 pixel)
{
    const Vector2 before = currentPoint;
    TouchRecivers2d::TouchMoveTo(pixel);
    DragScroll((currentPoint.y - before.y) / Aspect() * 0.5f);
}

void UI_Scroller::TouchUp(Vector2 pixel, int fingerID)
{
    TouchRecivers2d::TouchUp(pixel, fingerID);
    const int before = currentObject, last = std::max(0, int(objects.size()) - 1);
    const int wanted = currentObject + RoundHalfEven(dragVal);
    currentObject = std::clamp(wanted, 0, last);
    dragVal -= float(currentObject - before); // the rest, also beyond the ends, returns to 0 smoothly
    needToUpdateVisual = true;
    if (currentObject == before)
        return;
    IndexChanded();
    if (delegateObject)
        delegateObject->ScrollerItemWasSelected(*this, currentObject);
}

void UI_Scroller::OnFrame()
{
    if (!std::exchange(needToUpdateVisual, false) || objects.empty())
        return;
    currentObject = std::clamp(currentObject, 0, int(objects.size()) - 1);
    if (touchID == -1 && dragVal != 0)
    {
        const float step = (std::abs(dragVal) * 2 + 1) * Clock::FrameTime();
        dragVal = std::abs(dragVal) <= step ? 0 : dragVal - std::copysign(step, dragVal);
        needToUpdateVisual = true;
    }
    Place();
}

void UI_Scroller::Place()
{
    const int half = placesCount / 2;
    const float top = float(2 * placesCount - 2) / float(2 * placesCount) * Height() / 2;
    for (std::size_t i = 0; i < objects.size(); ++i)
    {
        const float away = float(i) - float(currentObject) - dragVal;
        const float y = half == 0 ? 0 : -top * std::clamp(away / float(half), -1.f, 1.f);
        objects[i]->SetLocalPosition({0, y, std::abs(away)}); // items near the selected one are in front
    }
}

DESCRIBE(UI_Scroller, TouchRecivers2d, objects, placesCount);
