#pragma once
// What lists need beyond scrolling: to stop at whole items, to go on by buttons, to go to a place, to let a list inside
// a list be dragged.
#include "engine/core/Component.h"
#include "engine/interface/Pointer.h"
#include "engine/maths/Maths.h"

class Button;
class Rectangle;
class ScrollView;
class Text;

// Beside a horizontal list of equal slots: after a drag it settles on a whole one.
class ScrollRectDescrer : public Component, public PointerReceiver
{
public:
    int itemsCount = 12;
    void SetCount(int count); // so few that all of them fit: it stands still
    void StopMovaAnim() { toScrollRout.Stop(); }
    float index() const; // slots scrolled past the left edge
    void SetIndex(float index);
    ScrollView& scrollRect() const;

private:
    bool WantsDrags() const override { return true; }
    void OnDragBegan(const Pointer&) override { StopMovaAnim(); }
    void OnDragEnded(const Pointer&) override;
    Routine ScrollTo();
    float windowSize() const;
    float itemWidth() const;
    float Hidden() const; // so much of the list is out of sight
    int maxItemsInRow() const;
    int GetNearPosition() const;
    RoutineHandle toScrollRout;
};

// On a mask: its one line of text runs through when it is too long.
class ScrolledText : public Component // placed by nobody
{
public:
    float startWaitTime = 3, scrollSpeed = 10; // seconds; units a second
    const std::string& text() const;
    void SetText(std::string_view text);

private:
    void OnEnabled() override;
    void OnDisabled() override { StopRoutines(); }
    Routine Run();
    Ref<Text> textFiled;
};

// Beside a horizontal list: two buttons move it on by one item.
class UI_ScrollerButtons : public Component
{
public:
    int inRowCount = 4;
    void Scroll(int direction); // items; 0 settles on the nearest one
    void OnValueChanged() { fastLerp.Stop(); }
    void EndDrag() { Scroll(0); }

private:
    void OnStarted() override;
    Routine Glide(float to);
    Ref<ScrollView> scroll; // the one above, if none
    Ref<Button> btnNext, btnPrev;
    RoutineHandle fastLerp;
};

// Puts the two buttons there.
class UI_ScrollButtonsPopulator : public Component // placed by nobody
{
    void OnStarted() override;
    int inRow = 4;
};

// On a list inside a list that scrolls the other way: a drag across belongs to the outer one.
class UI_SecondScroller : public Component, public PointerReceiver
{
    void OnCreated() override;
    bool WantsDrags() const override { return true; }
    void OnDragBegan(const Pointer& pointer) override;
    void OnDrag(const Pointer& pointer) override;
    void OnDragEnded(const Pointer& pointer) override;
    Ref<ScrollView> OtherScrollRect, _myScrollRect; // the one above, if none
    bool scrollOtherHorizontally = false;
    std::optional<int> across; // the finger that drags the other one
};

// Moves a list to named places in it.
class UI_ScrollAnchorer : public Component, public PointerReceiver
{
public:
    void ScrollTo(int anchorIndx); // at once
    void GlideTo(int anchorIndx);
    bool IsGliding() const { return glide.IsRunning(); }
    int Nearest() const;

private:
    void OnFrame() override;
    bool WantsDrags() const override { return true; }
    void OnDragEnded(const Pointer& pointer) override;
    float PlaceOf(int anchorIndx) const;
    void GlideOn(float way); // to the next place up or down
    Routine Glide(float to);
    Ref<Rectangle> content;
    std::vector<Ref<Rectangle>> anchores;
    RoutineHandle glide;
    bool wasDragged = false;
    double lastTurn = -1; // of the wheel; unscaled seconds
};

// A list that begins at its top whenever it is shown.
class UI_AutoScrollTop : public Component // placed by nobody
{
    void OnEnabled() override;
};
