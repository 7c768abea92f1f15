#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Frame;
class Rectangle;
class Ring;
class Text;

// A hand that shows what to press, and a border around that. It comes from where the thumb is not, taps in the air, and
// stays down for what has to be held. Time may stand still meanwhile. Beside the button stands its key.
class TutorialHand : public Component
{
public:
    void Show(Object& what, bool isHeld);
    void SetHeld(float share) { held = share; } // 0 to 1
    void Hide();
    Object* Target() const { return target.Get(); }
    bool IsHeld() const { return isHeld; }    // it wants to be held down
    Vector2 Direction() const { return way; } // from the target to the hand

private:
    void OnLateFrame() override;
    void LookAt(const Rectangle& place);
    void ShowName(const Object& button, Vector2 middle, Vector2 half);
    Ref<Rectangle> hand;
    Ref<Frame> frame; // of a button
    Ref<Ring> halo;   // of a dial
    Ref<Ring> ring;   // fills while it is held
    Ref<Text> key;
    Ref<Object> target;
    Vector2 way{0, 1}, before{0, 0}; // before: the target's middle in the last frame, in pixels
    bool isHeld = false;
    float held = 0, time = 0;
};
