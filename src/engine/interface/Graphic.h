#pragma once
// Base class of everything visible in the interface: images, shapes and texts. A new kind only needs a Draw function:
//     void MapDiamond::Draw(Painter& paint, const Rect& r) const { paint.Polygon({r.Middle() + ...}, color); }
#include "engine/core/Component.h"
#include "engine/interface/Painter.h"

// The background of texts and icons. It determines their colors: on orange, for example, they are dark.
enum class Ground : uint8_t
{
    Same, // no change
    Dark,
    Orange,
    Cyan,
    Red,
    Bright, // white, green, yellow, rarities
    Quiet,  // dark; not selected
    Chosen, // orange, with bold text; selected
    Off     // disabled
};
struct Ink
{
    Color text, faint;     // `faint`: for less important text
    Color first, second;   // tones of icons
    Color warning;         // for problems, such as a price that the player can't pay
    bool ownTones = false; // icons such as coins and crystals keep their own colors
    bool bold = false;
};
const Ink& InkOn(Ground ground);

class Graphic : public Component
{
public:
    bool touch = false;           // catches touches, so that nothing behind it receives them
    Ground ground = Ground::Same; // background for everything on top of this graphic

    // `r` is in whole pixels. `paint.unit` is pixels per reference unit, `paint.ink` has the colors for texts and icons
    // on the background below this graphic.
    virtual void Draw(Painter& paint, const Rect& r) const = 0;
    virtual Vector2 PreferredSize(float /*width*/) const { return {0, 0}; } // in units; width 0: no limit
    virtual Ground GroundNow() const { return ground; }
    virtual bool CatchesTouch() const { return touch; }
};

// Invisible, but receives touches.
class EmptyGraphic : public Graphic
{
public:
    EmptyGraphic() { touch = true; }
    void Draw(Painter&, const Rect&) const override {}
};
