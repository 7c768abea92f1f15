#pragma once
// Works out the places of everything below a canvas, and in which order it is drawn. For the interface's own sources.
#include "engine/interface/Graphic.h"
#include "engine/interface/Rectangle.h"

class Layout
{
public:
    struct Drawn
    {
        Graphic* graphic; // until the end of the frame
        Rectangle* rectangle;
        const Ink* ink;
        const Color* accent;
        bool onAnother; // graphic of the same object, and moves with what lies on it
    };
    std::vector<Drawn> drawn;              // lower ones first
    std::vector<Ref<Rectangle>> touchable; // the same order

    void Begin();
    void AddScreen(Object& canvas, Vector2 size, float unit);
    void AddWorld(Object& canvas); // it stays where it is, and its own units are the pixels

    static Vector2 WishOf(Object& object, float width); // the size that its content takes, in units

private:
    struct Around // what a parent hands down
    {
        Rect parent;         // in units, from its pivot
        Vector2 pivot{0, 0}; // in pixels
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
};
