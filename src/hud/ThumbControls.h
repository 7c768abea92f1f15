#pragma once
#include "engine/core/Component.h"

class Fade;

// What thumbs steer with. Whoever drives with keys or a gamepad doesn't see it, but for what a hand or a hint points
// at, and the dials of his weapons hide less of the road. It is back, and steers at once, as soon as a finger or the
// mouse presses where it lies; on the open road that shows where.
class ThumbControls : public Component
{
public:
    static bool IsUnseen(const Object& control);

private:
    void OnFrame() override;
    bool IsPressed() const;
    bool IsHeldAnew();
    std::vector<Ref<Fade>> parts;
    Ref<Object> road;    // catches what nothing else does
    Ref<Object> dials;   // the panel in whose lower corner they lie
    Vector2 place{0, 0}; // in the frame before
};
