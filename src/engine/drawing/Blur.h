#pragma once
#include "engine/drawing/Gl.h"

// A part of the window, out of focus: taken once, and then shown over what is there as often as wanted.
class Blur
{
public:
    Blur();
    void Take(const Rect& pixels);
    void Show(const Rect& pixels, float alpha) const;

private:
    void Pass(const GlTexture& from, const GlTarget& into, Vector2 step) const;
    GlProgram spread, show;
    int step, alpha;
    GlGeometry square;
    GlTexture first, second; // a quarter of the size
    GlTarget intoFirst, intoSecond;
};
