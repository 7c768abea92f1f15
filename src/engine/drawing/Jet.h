#pragma once
#include "engine/drawing/Effect.h"
#include "engine/maths/Maths.h"

// A flickering flame from a nozzle, along the object's forward direction: a colored tongue with a bright core.
class Jet : public Effect
{
public:
    float length = 2, width = 0.7f; // metres
    Color color{1, 0.55f, 0.12f}, core{1, 1, 1};

private:
    void AddTo(Blends& blends) const override;
};
