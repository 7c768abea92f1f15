#pragma once
// What can be seen: pictures, shapes and texts. A new one is a class with a Draw:
//     void AbilityDial::Draw(Painter& paint, const Rect& r) const { paint.Ring(r.Middle(), 0, r.Radius(), ...); }
#include "engine/core/Component.h"
#include "engine/interface/Painter.h"

// What things lie on decides their colours: texts and icons on orange are dark without being told.
enum class Ground : uint8_t
{
    Same, // as around it
    Dark,
    Orange,
    Cyan,
    Red,
    Bright, // white, green, yellow, rarities
    Quiet,  // dark, and not chosen
    Chosen, // orange, and all texts bold
    Off     // can't be used now
};
struct Ink
{
    Color text, faint;     // and for second thoughts
    Color first, second;   // the tones of an icon
    Color warning;         // of what is not as it should be
    bool ownTones = false; // coins, crystals and the like keep their own colours
    bool bold = false;
};
const Ink& InkOn(Ground ground);

class Graphic : public Component
{
public:
    bool touch = false;           // catches touches; whatever lies below gets none
    Ground ground = Ground::Same; // for all that lies on it

    // `r` in pixels, on whole ones; `paint.unit` pixels are a reference unit, `paint.ink` tells the colours here.
    virtual void Draw(Painter& paint, const Rect& r) const = 0;
    virtual Vector2 Wish(float /*width*/) const { return {0, 0}; } // the size that it would take, for rows and `fit`
    virtual Ground GroundNow() const { return ground; }
    virtual bool CatchesTouch() const { return touch; }
};

// Nothing to see, but it catches touches.
class EmptyGraphic : public Graphic
{
public:
    EmptyGraphic() { touch = true; }
    void Draw(Painter&, const Rect&) const override {}
};
