#pragma once
// Computes the positions and the drawing order of everything on the canvases. Only for the interface's own source
// files.
#include "engine/interface/Graphic.h"
#include "engine/interface/Rectangle.h"

class LayoutGroup;

class Layout
{
public:
    struct Drawn
    {
        Graphic* graphic; // valid until the end of the frame
        Rectangle* rectangle;
        const Ink* ink;
        const Color* accent;
        bool onAnother; // on top of another graphic of the same object, so contentShift moves it
    };
    std::vector<Drawn> drawn;              // from back to front
    std::vector<Ref<Rectangle>> touchable; // in the same order

    void Begin();
    void AddScreen(Object& canvas, Vector2 size, float unit);
    void AddWorld(Object& canvas); // doesn't move the canvas; one pixel is one unit

    static Vector2 PreferredSizeOf(Object& object, float width); // of its content, in units; width 0: no limit

private:
    struct Around // what an object inherits from its parent
    {
        Rect parent;         // the parent's rectangle in units, relative to its pivot
        Vector2 pivot{0, 0}; // the parent's pivot in pixels
        float unit = 1;
        Transform2 turned;
        Rect clip;
        float alpha = 1;
        const Ink* ink = nullptr;
        const Color* accent = nullptr;
        bool shown = true, touched = true;
    };
    void Visit(Object& object, Rectangle& rectangle, const Around& above, Vector2 pivot, bool standsInWorld = false);
    static Vector2 Place(Object& object, Rectangle& rectangle, const Rect& parent);
    static void ScaleAndTurn(const Object& object, Rectangle& rectangle, Around& around);
    static LayoutGroup* ApplyComponents(const Object& object, const Rectangle& rectangle, Around& around);
    void AddGraphics(const Object& object, Rectangle& rectangle, Around& around);
};
