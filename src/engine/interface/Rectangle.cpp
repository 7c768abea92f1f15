#include "engine/interface/Rectangle.h"
#include "engine/core/Clock.h"
#include "engine/core/Object.h"

Rectangle& Rectangle::Of(Object& object)
{
    for (Component* component : object.Components())
        if (&component->Kind() == classOf<Rectangle>) // faster than Get; called hundreds of times per frame
            return static_cast<Rectangle&>(*component);
    return object.Add<Rectangle>();
}

// Converts the fields as written in data to anchors, size and the position of the pivot, with y upward.
Rectangle::Numbers Rectangle::FromWords() const
{
    if (settled)
        return {anchorMin, anchorMax, anchoredPosition, sizeDelta};
    Numbers numbers;
    const Vector2 share = ShareOf(anchor);
    for (int axis = 0; axis < 2; axis++)
    {
        const bool isLow = share[axis] == 0, isHigh = share[axis] == 1; // otherwise it is anchored to the middle
        // `at` counts inward from the anchored side, or from the middle to the right and down.
        const bool isReversed = isHigh || (axis == 1 && !isLow);
        const float offset = isReversed ? -at[axis] : at[axis];
        float lower = 0; // from the lower anchor to the lower side
        if (size[axis] > 0 || Fits(axis))
        {
            numbers.anchorMin[axis] = numbers.anchorMax[axis] = share[axis];
            numbers.delta[axis] = std::max(size[axis], 0.0f);
            lower = offset - share[axis] * numbers.delta[axis];
        }
        else
        {
            // A size of -24 reaches up to 24 units before the opposite side, or with a middle anchor, before both
            // sides.
            lower = -size[axis];
            float upper = size[axis]; // from the upper anchor to the upper side
            if (isLow)
                lower = offset;
            else if (isHigh)
                upper = offset;
            else
                lower += offset, upper += offset;
            numbers.anchorMin[axis] = 0;
            numbers.anchorMax[axis] = 1;
            numbers.delta[axis] = upper - lower;
        }
        numbers.position[axis] = lower + pivot[axis] * numbers.delta[axis];
    }
    return numbers;
}

void Rectangle::Settle()
{
    if (settled)
        return;
    const Numbers numbers = FromWords();
    anchorMin = numbers.anchorMin;
    anchorMax = numbers.anchorMax;
    anchoredPosition = numbers.position;
    sizeDelta = numbers.delta;
    settled = true;
}

Vector2 Rectangle::AnchoredPosition() const
{
    return FromWords().position;
}
Vector2 Rectangle::AnchorMin() const
{
    return FromWords().anchorMin;
}
Vector2 Rectangle::AnchorMax() const
{
    return FromWords().anchorMax;
}
Vector2 Rectangle::SizeDelta() const
{
    return FromWords().delta;
}

void Rectangle::SetAnchoredPosition(Vector2 position)
{
    Settle();
    const Vector2 by = position - anchoredPosition;
    anchoredPosition = position;
    written += by; // otherwise the next layout would assume that other code has moved the object
    Owner().SetLocalPosition(Owner().LocalPosition() + Vector3(by, 0));
}

void Rectangle::SetAnchors(Vector2 min, Vector2 max)
{
    Settle();
    anchorMin = min;
    anchorMax = max;
}

void Rectangle::SetSizeDelta(Vector2 delta)
{
    Settle();
    sizeDelta = delta;
    for (int axis = 0; axis < 2; axis++)
        if (anchorMin[axis] == anchorMax[axis])
            size[axis] = delta[axis];
}

void Rectangle::SetSize(Vector2 whole)
{
    Settle();
    const Rectangle* const above = Owner().Parent() ? Owner().Parent()->Get<Rectangle>() : nullptr;
    SetSizeDelta(whole - (anchorMax - anchorMin) * (above ? above->Size() : Vector2(0, 0)));
    size = whole;
}

void Rectangle::SetOffsets(Vector2 lower, Vector2 upper)
{
    SetSizeDelta(upper - lower);
    anchoredPosition = lower + (upper - lower) * pivot;
}

void Rectangle::SetSlot(Vector2 place, Vector2 whole)
{
    Settle();
    slottedIn = Clock::Frame();
    anchorMin = anchorMax = {0, 1};
    sizeDelta = whole;
    anchoredPosition = {place.x + pivot.x * whole.x, -place.y - (1 - pivot.y) * whole.y};
}

bool Rectangle::IsShown() const
{
    return shownIn + 1 >= Clock::Frame() && alpha > 0;
}

void Rectangle::Apply(Painter& paint) const
{
    paint.unit = unit;
    paint.alpha = alpha;
    paint.clip = clip;
    paint.transform = turned;
}

bool Rectangle::Contains(Vector2 pixel) const
{
    const Vector2 more = reach * unit;
    const Rect touched{pixels.x - more.x, pixels.y - more.y, pixels.width + 2 * more.x, pixels.height + 2 * more.y};
    return clip.Contains(pixel) && touched.Contains(ToFlat(pixel));
}

DESCRIBE(Rectangle, Component, anchor, at, size, pivot, fit, ignoreLayout, grow, minSize, reach, shift, anchorMin,
         anchorMax, anchoredPosition, sizeDelta, settled, written);
static const bool served = AllowFieldsOnObject(classOf<Rectangle>);
