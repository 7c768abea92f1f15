#pragma once
#include "engine/interface/Graphic.h"
#include <memory>
#include <string>

struct IconShape;
struct Material;
struct Sprite;

enum class Corners : uint8_t
{
    One, // top right: look or choose
    Two, // top left and bottom right: press
    Tag, // top right and bottom left
    Low  // bottom right
};
enum class Filling : uint8_t // how `fill` grows
{
    Right,
    Left,
    Up,
    Down,
    Round // clockwise from the top
};

// A picture, or an icon. Nothing to see while it has none.
class Image : public Graphic
{
public:
    std::string sprite;       // the name of an icon in icons.svg, or of a file below data/pictures
    Color color;              // over the picture
    Color second{0, 0, 0, 0}; // the second tone of an icon, together with `color`; clear: its own two
    float fill = 1;           // 0 to 1: how much of it can be seen
    Filling filling = Filling::Right;
    float cut = 0;
    Corners corners = Corners::One;
    bool covers = false;                // a picture keeps its shape. True: instead of leaving a gap it is cut off
    float grey = 0;                     // 1: without colour
    std::shared_ptr<Material> material; // "_Color", "_Cutoff" and "_Grey" of it come on top; none: as it is

    void Draw(Painter& paint, const Rect& r) const override;
    bool CatchesTouch() const override { return touch && color.a > 0; } // what nobody sees catches nothing

protected:
    Cuts CutsIn(float unit) const;

private:
    void DrawIcon(Painter& paint, const Rect& r) const;
    mutable std::string known; // the name that the two below belong to
    mutable const IconShape* icon = nullptr;
    mutable const Sprite* picture = nullptr;
};

// A coloured surface; its picture lies on it, if it has one.
class Shape : public Image
{
public:
    Shape() { touch = true; }
    Color bottom{0, 0, 0, -1}; // the colour runs into this one, if it is set
    Vector2 accent{0, 0};      // so much of the accent is mixed in, above and below

    void Draw(Painter& paint, const Rect& r) const override;
    bool CatchesTouch() const override { return touch && (color.a > 0 || bottom.a > 0); }

protected:
    Fill Colors(const Painter& paint) const;
};
