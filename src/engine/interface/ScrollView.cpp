#include "engine/interface/ScrollView.h"
#include "engine/core/Clock.h"
#include "engine/core/Object.h"

namespace
{
constexpr float slowing = 0.135f;  // fraction of the speed that is left after a second
constexpr float stops = 1;         // units per second; anything slower stops
constexpr float returnTime = 0.1f; // seconds in which content beyond its end returns most of the way
constexpr float bump = 0.04f;      // how far content glides beyond its end at most, as a fraction of the window
constexpr float give = 0.55f;      // how closely content follows a finger beyond its end; decreases with the distance
}

void ScrollView::OnStarted()
{
    if (!content && Owner().ChildCount())
        content = Rectangle::Of(Owner().Child(0));
}

// The limits keep content that is smaller than the window in its upper left corner.
ScrollView::Way ScrollView::Measure() const
{
    const Rectangle& window = Rectangle::Of(Owner());
    const Vector2 size = content->Size() * Vector2(content->Owner().LocalScale()), rest = window.Size() - size;
    Way way;
    way.at = Vector2(content->Owner().LocalPosition()) - content->Pivot() * size -
             Vector2(window.Local().x, window.Local().y);
    way.low = {std::min(rest.x, 0.0f), rest.y};
    way.high = {0, std::max(rest.y, 0.0f)};
    return way;
}

void ScrollView::Move(Vector2 by)
{
    if (!horizontal)
        by.x = 0;
    if (!vertical)
        by.y = 0;
    if (by != Vector2(0, 0))
        content->SetAnchoredPosition(content->AnchoredPosition() + by);
}

Vector2 ScrollView::Position() const
{
    if (!content)
        return {0, 1};
    const Way way = Measure();
    return {InverseLerp(0, way.low.x, way.at.x), way.low.y < 0 ? InverseLerp(0, way.low.y, way.at.y) : 1};
}

void ScrollView::SetPosition(Vector2 share)
{
    if (!content)
        return;
    const Way way = Measure();
    Move(Vector2(way.low.x * share.x, way.low.y < 0 ? way.low.y * share.y : way.low.y) - way.at);
}

void ScrollView::OnDragBegan(const Pointer& pointer)
{
    leader = pointer.finger;
    dragged = content.Get() != nullptr;
    velocity = {0, 0};
    if (dragged)
        grip = last = Measure().at;
}

void ScrollView::OnDrag(const Pointer& pointer)
{
    if (!dragged) // the leading finger was lifted, and this one still holds the list
        OnDragBegan(pointer);
    if (!content || pointer.finger != leader)
        return;
    grip += pointer.moved / Rectangle::Of(Owner()).PixelsPerUnit();
    const Way way = Measure();
    const Vector2 inside = glm::clamp(grip, way.low, way.high), window = Rectangle::Of(Owner()).Size();
    Vector2 to = inside;
    for (int axis = 0; axis < 2; axis++)
        if (const float beyond = grip[axis] - inside[axis]; beyond != 0 && window[axis] > 0)
        {
            const float share = std::abs(beyond) * give / window[axis];
            to[axis] += std::copysign(window[axis] * share / (1 + share), beyond);
        }
    Move(to - way.at);
}

void ScrollView::OnLateFrame()
{
    const float time = Clock::UnscaledFrameTime();
    if (!content || time <= 0)
        return;
    Way way = Measure();
    if (dragged)
    {
        velocity = LerpUnclamped(velocity, (way.at - last) / time, std::min(1.0f, time * 10));
        last = way.at;
        return;
    }
    velocity *= std::pow(slowing, time);
    if (glm::length(velocity) < stops)
        velocity = {0, 0};
    Vector2 by = velocity * time;
    const Vector2 next = way.at + by, window = Rectangle::Of(Owner()).Size();
    for (int axis = 0; axis < 2; axis++)
    {
        const float end = Clamp(next[axis], way.low[axis], way.high[axis]), back = end - way.at[axis];
        if (next[axis] == end || !(axis ? vertical : horizontal))
            continue;
        velocity[axis] = 0;
        if (way.at[axis] >= way.low[axis] && way.at[axis] <= way.high[axis]) // glides a little beyond the end
            by[axis] = back + Clamp(next[axis] - end, -window[axis] * bump, window[axis] * bump);
        else
            by[axis] = std::abs(back) < 0.5f ? back : back * (1 - std::exp(-time / returnTime));
    }
    Move(by);
}

DESCRIBE(ScrollView, Component, content, horizontal, vertical, velocity, SetHorizontal, SetVertical);
