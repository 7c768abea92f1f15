#pragma once
#include "engine/drawing/Gl.h"

// Takes the steps out of a picture's edges on its way into the window. It costs a third less than several samples, and
// smooths the edges of shadows and marks too.
class SmoothEdges
{
public:
    SmoothEdges();
    const GlTarget& Into(const Rect& pixels); // where the picture is to be drawn, at the same place as in the window
    void Show(const Rect& pixels);            // in the window. Its depth is lost

private:
    GlProgram find, smooth;
    int texel;
    GlGeometry all;
    GlTexture picture;
    GlTarget intoPicture;
};
