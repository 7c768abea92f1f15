#pragma once
// The drawn parts of the game's own look. Most of them read what they show from the widget beside them.
#include "engine/interface/Image.h"

class Button;

enum class ButtonKind : uint8_t
{
    Primary, // the one thing to do next
    Secondary,
    Video, // costs a video
    Destructive
};

// Two cut corners and a lip: it acts at once. Goes down under a finger, and all that lies on it.
class ButtonFace : public Graphic
{
public:
    ButtonFace() { touch = true; }
    ButtonKind kind = ButtonKind::Secondary;
    float cut = 18;
    Color offColor = Color::Hex(0x343C4E); // while it can't be used
    void Draw(Painter& paint, const Rect& r) const override;
    Ground GroundNow() const override;

private:
    void OnLateFrame() override;
    const Button* Owned() const;
};

// One of several: the one that can't be pressed is open.
class TabFace : public Graphic
{
public:
    TabFace() { touch = true; }
    void Draw(Painter& paint, const Rect& r) const override;
    Ground GroundNow() const override;
};

class SwitchFace : public Graphic // of a toggle
{
public:
    void Draw(Painter& paint, const Rect& r) const override;
};

class SliderFace : public Graphic
{
public:
    void Draw(Painter& paint, const Rect& r) const override;
};

// `fill` of it is full; `gain` more would come.
class Bar : public Shape
{
public:
    Bar() { touch = false; }
    float gain = 0;
    Color track = Color::Hex(0x0E1320);
    void Draw(Painter& paint, const Rect& r) const override;
};

// Levels have six sides, abilities twelve. Fills clockwise from the top.
class Ring : public Shape
{
public:
    Ring() { touch = false; }
    int sides = 12;
    bool flatTop = false;
    float thick = 12; // units; 0: a tenth of its size
    float rim = 0;    // of the track on both sides of it
    Color track = Color::Hex(0x39445F);
    Color inside{0, 0, 0, 0};
    void Draw(Painter& paint, const Rect& r) const override;
};

class Frame : public Shape // only the border
{
public:
    Frame() { touch = false; }
    float thick = 8;
    void Draw(Painter& paint, const Rect& r) const override;
};

class Rays : public Graphic // of light, behind something to be proud of
{
public:
    int count = 10;
    float width = 15; // degrees
    float turn = 0;
    Vector2 from{0.5f, 0.5f}; // share of the rectangle
    float cut = 0;            // top right
    Color color{1, 1, 1, 0.09f};
    void Draw(Painter& paint, const Rect& r) const override;
};

class PathLine : public Graphic // of a track on a map
{
public:
    std::vector<Vector2> points; // shares of the rectangle, from its lower left corner
    bool closed = true;
    float thick = 18;
    float rim = 6; // dark, on both sides
    Color color = Color::Hex(0xDCE3F3);
    void Draw(Painter& paint, const Rect& r) const override;
};

class Spinner : public Graphic // something takes its time
{
public:
    void Draw(Painter& paint, const Rect& r) const override;
};

class WheelFace : public Graphic // the steering wheel under the left thumb
{
public:
    void Draw(Painter& paint, const Rect& r) const override;
};
