#pragma once
#include "engine/drawing/Gl.h"

// Keeps a blurred copy of a part of the window, which can be drawn over the window in later frames.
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
    GlGeometry all = GlGeometry::WholeView();
    GlTexture first, second; // a quarter of the resolution
    GlTarget intoFirst, intoSecond;
};
