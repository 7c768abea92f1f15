#pragma once
#include "engine/drawing/Effect.h"
#include "engine/maths/Maths.h"

class Object;

// A flickering line of light from one thing to another.
class Bolt : public Effect
{
public:
    Ref<Object> from, to; // from none: its own object; to none: nothing is drawn
    Color color{0.43f, 0.9f, 1};
    float width = 0.12f, sway = 0.5f; // metres; how far it strays from the straight line

private:
    void AddTo(Blends& blends) const override;
};
