#pragma once
#include "engine/interface/Graphic.h"
#include <memory>
#include <string>

struct IconShape;
struct Material;
struct Sprite;

enum class Corners : uint8_t // the ones that are cut
{
    One, // top right
    Two, // top left and bottom right
    Tag, // top right and bottom left
    Low  // bottom right
};

// An image or an icon. Invisible while `sprite` is empty. Icons only use `color` and `second`, not the fields after
// them.
class Image : public Graphic
{
public:
    std::string sprite;       // name of an icon in icons.svg or decals.svg, or of an image, see Sprite.h
    Color color;              // multiplied with the image
    Color second{0, 0, 0, 0}; // second tone of an icon, with `color` as the first; transparent: default tones
    float fill = 1;           // visible fraction, from the left
    float cut = 0;
    Corners corners = Corners::One;
    // Images keep their aspect ratio. True: they fill the rectangle and are cropped. False: they fit inside.
    bool covers = false;
    float grey = 0;                     // 1: without color
    std::shared_ptr<Material> material; // its cutoff dissolves the image; can be null

    void Draw(Painter& paint, const Rect& r) const override;
    bool CatchesTouch() const override { return touch && color.a > 0; } // invisible images don't block touches

protected:
    Cuts CutsIn(float unit) const;

private:
    void DrawIcon(Painter& paint, const Rect& r) const;
    mutable std::string known; // value of `sprite` to which `icon` and `picture` belong
    mutable const IconShape* icon = nullptr;
    mutable const Sprite* picture = nullptr;
};

// A colored surface, optionally with an image on top.
class Shape : public Image
{
public:
    Shape() { touch = true; }
    Color bottom{0, 0, 0, -1}; // second color of a vertical gradient; negative alpha: no gradient
    Vector2 accent{0, 0};      // how much of the accent color is mixed in at the top and at the bottom, 0 to 1

    void Draw(Painter& paint, const Rect& r) const override;
    bool CatchesTouch() const override { return touch && (color.a > 0 || bottom.a > 0); }

protected:
    Fill Colors(const Painter& paint) const;
};
