#pragma once
#include "engine/core/Actions.h"
#include "engine/core/Component.h"
#include "engine/core/Signal.h"

struct Pointer // a finger, or the mouse
{
    int finger = 0;
    Vector2 position{0, 0}; // pixels from the lower left corner
    Vector2 pressedAt{0, 0};
    Vector2 moved{0, 0}; // since the last event
};

// For components that want fingers: `class SteeringWheelGamma : public Component, public PointerReceiver`.
// All of them on the touched object get each event, in their order; those switched off get none.
class PointerReceiver
{
public:
    virtual ~PointerReceiver() = default;
    virtual void OnPress(const Pointer&) {}
    virtual void OnRelease(const Pointer&) {} // by the last finger, wherever it is, or as soon as this is out of sight
    virtual void OnTap(const Pointer&) {}     // pressed and released here, without a drag
    // What a tap would do, as a player reads it: once that is something else, the tap was not meant for it.
    // 0 takes every tap: what is held, and what may be hurried through.
    virtual std::size_t Says() const { return 0; }

    virtual bool WantsDrags() const { return false; } // otherwise the next one above that does gets them
    virtual void OnDragBegan(const Pointer&) {}
    virtual void OnDrag(const Pointer&) {} // goes on outside the rectangle
    virtual void OnDragEnded(const Pointer&) {}
};

// The same for data and for handlers that come and go:
//     /Showroom EmptyGraphic PointerTrigger drag=Camera:Rotate
class PointerTrigger : public Component, public PointerReceiver
{
public:
    Signal<const Pointer&> onPress, onRelease, onDragBegan, onDrag, onDragEnded;
    static const Pointer& Now() { return *now; } // for operations called from data, while they run

private:
    void OnPress(const Pointer& pointer) override { Tell(pointer, press, onPress); }
    void OnRelease(const Pointer& pointer) override { Tell(pointer, release, onRelease); }
    bool WantsDrags() const override;
    void OnDragBegan(const Pointer& pointer) override { Tell(pointer, dragBegan, onDragBegan); }
    void OnDrag(const Pointer& pointer) override { Tell(pointer, drag, onDrag); }
    void OnDragEnded(const Pointer& pointer) override { Tell(pointer, dragEnded, onDragEnded); }
    static void Tell(const Pointer& pointer, const Actions& actions, const Signal<const Pointer&>& signal);
    Actions press, release, dragBegan, drag, dragEnded;
    static inline const Pointer* now = nullptr;
};
