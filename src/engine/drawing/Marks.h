#pragma once
// Flat shapes and light on the ground or around an object, see MarkKind.
#include "engine/drawing/Blends.h"
#include "engine/drawing/Effect.h"
#include "engine/drawing/Recipe.h"
#include "engine/drawing/Theme.h"

// Added light is scaled by the `glow` of the theme, unless the mark is steady.
void AddMark(Blends& to, const Mark& mark, const Matrix4& place, const Theme& theme);

// A mark that follows its object's position, rotation and scale.
class GroundMark : public Effect
{
public:
    Mark mark; // in data: mark={kind=Disc radius=0.5 color=#000000 alpha=0.6}

private:
    void AddTo(Blends& blends) const override;
};
