#pragma once
#include "engine/core/Component.h"

class Fade;

// While the player uses keys or a gamepad, hides the touch controls and shrinks the power-up buttons. Controls that a
// hint points at stay visible. Touching a control or the open road brings all of them back, and the touched control
// works at once.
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
    Vector2 place{0, 0}; // centre of the controls in the previous frame
};
