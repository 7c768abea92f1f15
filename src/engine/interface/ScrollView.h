#pragma once
// Shows a part of its content, which players can drag. Afterwards, the content glides on, and returns if it has moved
// beyond its end.
//     /List ScrollView Mask
//       /Tiles size=0,0 fit=Height Grid cell=196,204 gap=20
#include "engine/interface/Pointer.h"
#include "engine/interface/Rectangle.h"

class ScrollView : public Component, public PointerReceiver
{
public:
    Ref<Rectangle> content; // null: the first child
    bool horizontal = false, vertical = true;
    Vector2 velocity{0, 0}; // of the content, units per second, y upward; can be set

    // Scroll position: (0, 1) shows the upper left part of the content, (1, 0) the lower right one.
    Vector2 Position() const;
    void SetPosition(Vector2 share);
    void SetHorizontal(float share) { SetPosition({share, Position().y}); }
    void SetVertical(float share) { SetPosition({Position().x, share}); }
    bool IsDragged() const { return dragged; }
    bool IsGliding() const { return Length(velocity) > 100; } // too fast to aim at anything on it

    bool WantsDrags() const override { return true; }
    void OnPress(const Pointer&) override { velocity = {0, 0}; }
    void OnDragBegan(const Pointer& pointer) override;
    void OnDrag(const Pointer& pointer) override;
    void OnDragEnded(const Pointer& pointer) override { dragged = dragged && pointer.finger != leader; }

private:
    void OnStarted() override;
    void OnLateFrame() override;
    void OnDisabled() override { dragged = false, velocity = {0, 0}; }
    struct Way // position and limits of the content's lower left corner, relative to that of the window
    {
        Vector2 at, low, high;
    };
    Way Measure() const;
    void Move(Vector2 by); // units
    bool dragged = false;
    int leader = 0;     // the last finger that started to drag; others are ignored
    Vector2 grip{0, 0}; // where the content would be without limits
    Vector2 last{0, 0}; // position of the content in the previous frame
};
