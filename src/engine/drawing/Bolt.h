#pragma once
#include "engine/drawing/Effect.h"
#include "engine/maths/Maths.h"

class Object;

// Flickering lightning between two objects.
class Bolt : public Effect
{
public:
    Ref<Object> from, to; // `from`: null for the bolt's own object. `to`: nothing is drawn if it is null
    Color color{0.43f, 0.9f, 1};
    float width = 0.12f, sway = 0.5f; // metres; `sway` is how far it strays from the straight line

private:
    void AddTo(Blends& blends) const override;
};
