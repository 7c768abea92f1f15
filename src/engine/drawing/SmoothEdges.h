#pragma once
#include "engine/drawing/Gl.h"

// Post-process antialiasing, applied while an image is copied into the window. It is faster than multisampling, and
// also smooths the edges of shadows and marks.
class SmoothEdges
{
public:
    SmoothEdges();
    // Returns the target for the image, which must be at the same position as in the window.
    const GlTarget& Into(const Rect& pixels);
    void Show(const Rect& pixels); // draws the result into the window; overwrites its depth

private:
    GlProgram find, smooth;
    int texel;
    GlGeometry all = GlGeometry::WholeView();
    GlTexture picture;
    GlTarget intoPicture;
};
