#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Frame;
class Rectangle;
class Ring;
class Text;

// Animated hand that shows which button to press, with a border around the button and the name of its key. The hand
// taps, or stays down if the button must be held. Works while time is paused.
class TutorialHand : public Component
{
public:
    void Show(Object& what, bool isHeld);
    void SetHeld(float share) { held = share; } // fraction of the ring to fill, 0 to 1
    void Hide();
    Object* Target() const { return target.Get(); }
    bool IsHeld() const { return isHeld; }
    Vector2 Direction() const { return way; } // from the target to the hand

private:
    void OnLateFrame() override;
    void LookAt(const Rectangle& place);
    void ShowName(const Object& button, Vector2 middle, Vector2 half);
    Ref<Rectangle> hand;
    Ref<Frame> frame; // around rectangular buttons
    Ref<Ring> halo;   // around round buttons that must be tapped
    Ref<Ring> ring;   // around round buttons that must be held; filled up to `held`
    Ref<Text> key;
    Ref<Object> target;
    Vector2 way{0, 1}, before{0, 0}; // before: centre of the target in the previous frame, in pixels
    bool isHeld = false;
    float held = 0, time = 0;
};
