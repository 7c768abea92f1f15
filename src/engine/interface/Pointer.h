#pragma once
#include "engine/core/Actions.h"
#include "engine/core/Component.h"
#include "engine/core/Signal.h"

struct Pointer // a finger or the mouse
{
    int finger = 0;         // -1: the mouse wheel, a key or a scripted tap
    Vector2 position{0, 0}; // pixels from the lower left corner
    Vector2 pressedAt{0, 0};
    Vector2 moved{0, 0}; // in this frame; in the first OnDrag, since the press
};

// Second base class, next to Component, for components that receive touches. An event goes to all enabled receivers on
// the touched object, in their order. If it has none, the event goes to the receivers on the nearest parent that has
// some.
class PointerReceiver
{
public:
    virtual ~PointerReceiver() = default;
    virtual void OnPress(const Pointer&) {}
    // The last finger on the object was lifted, anywhere on the screen, or a finger on it began to drag a parent.
    // Also called if the object is hidden or the interface is blocked meanwhile.
    virtual void OnRelease(const Pointer&) {}
    virtual void OnTap(const Pointer&) {} // pressed and released on the object, without a drag
    // Identifies what a tap does, from the player's point of view. If it changes during a touch, the tap is ignored,
    // because it was meant for something else. 0 turns this check off, for controls that are held or tapped quickly.
    virtual std::size_t TapMeaning() const { return 0; }

    virtual bool WantsDrags() const { return false; } // false: drags go to the nearest parent that wants them
    virtual void OnDragBegan(const Pointer&) {}
    virtual void OnDrag(const Pointer&) {} // also while the finger is outside of the object
    virtual void OnDragEnded(const Pointer&) {}
};

// Passes touches on to actions from data, and to signals:
//     /Showroom EmptyGraphic PointerTrigger drag=Camera:Rotate
class PointerTrigger : public Component, public PointerReceiver
{
public:
    Signal<const Pointer&> onPress, onRelease, onDragBegan, onDrag, onDragEnded;
    // The current event, for operations called from data. Only call it during an event.
    static const Pointer& Now() { return *now; }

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
