#pragma once
// Additions to ScrollView.
#include "engine/core/Component.h"
#include "engine/interface/Pointer.h"
#include "engine/maths/Maths.h"

class Rectangle;
class ScrollView;

// Attached to a horizontal list of equally wide items: snaps to a whole item after a drag.
class ScrollRectDescrer : public Component, public PointerReceiver
{
public:
    int itemsCount = 12;
    void SetCount(int count); // also disables scrolling if there is room for more items
    void StopMovaAnim() { toScrollRout.Stop(); }
    float index() const; // number of items scrolled out of view on the left
    void SetIndex(float index);
    ScrollView& scrollRect() const;

private:
    bool WantsDrags() const override { return true; }
    void OnDragBegan(const Pointer&) override { StopMovaAnim(); }
    void OnDragEnded(const Pointer&) override;
    Routine ScrollTo();
    float windowSize() const;
    float itemWidth() const;
    float Hidden() const; // width of the list that is out of view
    int maxItemsInRow() const;
    int GetNearPosition() const;
    RoutineHandle toScrollRout;
};

// Attached to a list inside another list that scrolls in the other direction, for example a row inside a column. Passes
// drags in the outer list's direction to the outer list.
class UI_SecondScroller : public Component, public PointerReceiver
{
    void OnCreated() override;
    bool WantsDrags() const override { return true; }
    void OnDragBegan(const Pointer& pointer) override;
    void OnDrag(const Pointer& pointer) override;
    void OnDragEnded(const Pointer& pointer) override;
    Ref<ScrollView> OtherScrollRect, _myScrollRect; // outer list (null: the nearest parent list), inner list
    bool scrollOtherHorizontally = false;
    std::optional<int> across; // finger that drags the outer list
};

// Scrolls a list to anchors, which are objects in it. After a drag, the list snaps to one of them.
class UI_ScrollAnchorer : public Component, public PointerReceiver
{
public:
    void ScrollTo(int anchorIndx); // without an animation
    void GlideTo(int anchorIndx);
    bool IsGliding() const { return glide.IsRunning(); }
    int Nearest() const;

private:
    void OnFrame() override;
    bool WantsDrags() const override { return true; }
    void OnDragEnded(const Pointer& pointer) override;
    float PlaceOf(int anchorIndx) const;
    void GlideOn(float way); // scrolls to the next anchor up or down
    Routine Glide(float to);
    Ref<Rectangle> content;
    std::vector<Ref<Rectangle>> anchores;
    RoutineHandle glide;
    bool wasDragged = false;
    double lastTurn = -1; // when the mouse wheel was last turned; unscaled seconds
};
