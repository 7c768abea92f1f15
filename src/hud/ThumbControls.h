#pragma once
#include "engine/core/Component.h"

class Fade;

// Hides the touch controls while the player uses keys or a gamepad, except for those that a hint points at, and shrinks
// the power-up buttons. Touching a control or the open road brings them back; a touched control works at once.
class ThumbControls : public Component
{
public:
    static bool IsUnseen(const Object& control);

private:
    void OnFrame() override;
    bool IsPressed() const;
    bool IsHeldAnew();
    std::vector<Ref<Fade>> parts;
    Ref<Object> road;    // gets the touches that no control takes
    Ref<Object> dials;   // panel with the power-up buttons, in a lower corner
    Vector2 place{0, 0}; // in the previous frame
};
