#include "ui/ScrollHelpers.h"

#include "engine/animation/Motion.h"
#include "engine/core/Clock.h"
#include "engine/interface/Rectangle.h"
#include "engine/interface/ScrollView.h"

// --------------------------------------------------------------------------------------------------- snapping to items
ScrollView& ScrollRectDescrer::scrollRect() const
{
    return *Owner().Get<ScrollView>();
}

float ScrollRectDescrer::windowSize() const
{
    return Rectangle::Of(Owner()).Width();
}

float ScrollRectDescrer::itemWidth() const
{
    return scrollRect().content->Width() / float(std::max(1, itemsCount));
}

int ScrollRectDescrer::maxItemsInRow() const
{
    const float item = itemWidth();
    return item > 0 ? int(windowSize() / item) : itemsCount;
}

float ScrollRectDescrer::Hidden() const
{
    return std::max(0.f, scrollRect().content->Width() - windowSize());
}

float ScrollRectDescrer::index() const
{
    const float item = itemWidth();
    return item > 0 ? scrollRect().Position().x * Hidden() / item : 0;
}

void ScrollRectDescrer::SetIndex(float index)
{
    if (const float hidden = Hidden(); hidden > 0)
        scrollRect().SetHorizontal(index * itemWidth() / hidden);
}

void ScrollRectDescrer::SetCount(int count)
{
    itemsCount = count;
    const bool isLong = count >= maxItemsInRow();
    scrollRect().horizontal = true; // otherwise it can't be scrolled back to the start
    if (!isLong)
        scrollRect().SetHorizontal(0);
    scrollRect().horizontal = isLong;
    SetOn(isLong);
}

void ScrollRectDescrer::OnDragEnded(const Pointer&)
{
    StopMovaAnim();
    toScrollRout = StartRoutine(ScrollTo());
}

int ScrollRectDescrer::GetNearPosition() const
{
    return std::clamp(int(std::nearbyint(index())), 0, std::max(0, itemsCount - maxItemsInRow()));
}

Routine ScrollRectDescrer::ScrollTo()
{
    constexpr float slow = 100, longest = 0.5f; // units per second; seconds
    while (scrollRect().IsDragged() || Length(scrollRect().velocity) > slow)
        co_yield NextFrame();
    scrollRect().velocity = {0, 0};
    const float initPos = index(), targetIndx = float(GetNearPosition());
    const float targTime = std::min(std::abs(initPos - targetIndx), longest);
    for (float t = 0; t < targTime;)
    {
        co_yield NextFrame();
        t += Clock::FrameTime();
        SetIndex(Lerp(initPos, targetIndx, t / targTime));
    }
}

// ------------------------------------------------------------------------------------------------------------- anchors
// Reads the object's position, because the rectangle is only updated later in the frame.
static float TopOf(const Rectangle& place)
{
    return place.Owner().Position().y + place.Local().Top();
}

float UI_ScrollAnchorer::PlaceOf(int anchorIndx) const
{
    const Rectangle& window = Rectangle::Of(*content->Owner().Parent());
    return content->AnchoredPosition().y + TopOf(window) - TopOf(*anchores.at(std::size_t(anchorIndx)));
}

void UI_ScrollAnchorer::ScrollTo(int anchorIndx)
{
    glide.Stop();
    content->SetAnchoredY(PlaceOf(anchorIndx));
}

void UI_ScrollAnchorer::GlideTo(int anchorIndx)
{
    glide.Stop();
    glide = StartRoutine(Glide(PlaceOf(anchorIndx)));
}

Routine UI_ScrollAnchorer::Glide(float to)
{
    constexpr float time = 0.4f; // seconds
    const Curve way = CurveOf(Motion::Slide);
    const float from = content->AnchoredPosition().y;
    for (float t = 0; t < time;)
    {
        co_yield NextFrame();
        t += Clock::UnscaledFrameTime();
        content->SetAnchoredY(LerpUnclamped(from, to, way.At(Clamp01(t / time))));
    }
}

int UI_ScrollAnchorer::Nearest() const
{
    const float now = content->AnchoredPosition().y;
    int nearest = 0;
    for (int i = 1; i < int(anchores.size()); ++i)
        if (anchores[std::size_t(i)]->Owner().IsActive() &&
            std::abs(PlaceOf(i) - now) < std::abs(PlaceOf(nearest) - now))
            nearest = i;
    return nearest;
}

// After a drag, scrolls to the nearest anchor, and after a swipe to the next one.
void UI_ScrollAnchorer::OnFrame()
{
    ScrollView* view = content->Owner().Parent()->Get<ScrollView>();
    if (!view)
        return;
    if (view->IsDragged())
        glide.Stop();
    if (std::exchange(wasDragged, view->IsDragged()) && !wasDragged)
    {
        constexpr float swipe = 500; // units per second
        const float speed = std::exchange(view->velocity, {0, 0}).y;
        std::abs(speed) > swipe ? GlideOn(speed) : GlideTo(Nearest());
    }
}

// The mouse wheel arrives as very short drags. Those that follow each other quickly belong to the same turn or touchpad
// swipe, which scrolls by one anchor.
void UI_ScrollAnchorer::OnDragEnded(const Pointer& pointer)
{
    constexpr double rest = 0.15; // seconds
    if (pointer.finger >= 0)
        return;
    const double now = Clock::UnscaledNow();
    const bool isSameTurn = now < std::exchange(lastTurn, now) + rest;
    if (!IsGliding())
        isSameTurn ? ScrollTo(Nearest()) : GlideOn(pointer.moved.y);
}

void UI_ScrollAnchorer::GlideOn(float way)
{
    int next = Nearest();
    float nearest = INFINITY;
    for (int i = 0; i < int(anchores.size()); ++i)
        if (const float ahead = (PlaceOf(i) - content->AnchoredPosition().y) * (way > 0 ? 1.f : -1.f);
            anchores[std::size_t(i)]->Owner().IsActive() && ahead > 0 && ahead < nearest)
            nearest = ahead, next = i;
    GlideTo(next);
}

// -------------------------------------------------------------------------------------------------- lists inside lists
void UI_SecondScroller::OnCreated()
{
    _myScrollRect = Owner().Get<ScrollView>();
    if (!OtherScrollRect)
        OtherScrollRect = Owner().Parent()->GetAbove<ScrollView>();
    scrollOtherHorizontally = _myScrollRect->vertical;
    if (_myScrollRect->vertical && _myScrollRect->horizontal)
        LogWarning("You have added the SecondScrollRect to a scroll view that already has both directions selected");
    if (scrollOtherHorizontally && !OtherScrollRect->horizontal)
        LogWarning("The other scroll rect doesnt support scrolling horizontally");
    else if (!scrollOtherHorizontally && !OtherScrollRect->vertical)
        LogWarning("The other scroll rect doesnt support scrolling vertically");
}

void UI_SecondScroller::OnDragBegan(const Pointer& pointer)
{
    const Vector2 way = glm::abs(pointer.position - pointer.pressedAt);
    const bool isAcross = scrollOtherHorizontally ? way.x > way.y : way.x < way.y;
    if (!isAcross || across)
        return;
    across = pointer.finger;
    _myScrollRect->SetOn(false);
    OtherScrollRect->OnDragBegan(pointer);
}

void UI_SecondScroller::OnDrag(const Pointer& pointer)
{
    if (across == pointer.finger)
        OtherScrollRect->OnDrag(pointer);
}

void UI_SecondScroller::OnDragEnded(const Pointer& pointer)
{
    if (across != pointer.finger)
        return;
    across.reset();
    _myScrollRect->SetOn(true);
    _myScrollRect->OnDragEnded(pointer); // the inner list was notified when the drag began
    OtherScrollRect->OnDragEnded(pointer);
}

DESCRIBE(UI_SecondScroller, Component, OtherScrollRect);
DESCRIBE(ScrollRectDescrer, Component, itemsCount);
DESCRIBE(UI_ScrollAnchorer, Component, content, anchores, ScrollTo, GlideTo);
