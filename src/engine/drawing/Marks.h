#pragma once
// What lies on the ground or shines about a thing: rings, discs, chevrons, columns and cones of light.
#include "engine/drawing/Blends.h"
#include "engine/drawing/Effect.h"
#include "engine/drawing/Recipe.h"
#include "engine/drawing/Theme.h"

// The theme says how much of the added light is seen: all of it at night, half of it in daylight.
void AddMark(Blends& to, const Mark& mark, const Matrix4& place, const Theme& theme);

// One that moves with its object, which also stretches it.
class GroundMark : public Effect
{
public:
    Mark mark; // mark={kind=Disc radius=0.5 color=#000000 alpha=0.6}
    void SetColor(const Color& color) { mark.color = color; }

private:
    void AddTo(Blends& blends) const override;
};
