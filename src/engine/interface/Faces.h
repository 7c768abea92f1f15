#pragma once
// Graphics in the game's own style. The faces of buttons, tabs, switches and sliders show the state of the widget on
// the same object, or on a parent.
#include "engine/interface/Image.h"

class Button;

enum class ButtonKind : uint8_t
{
    Primary, // the main action
    Secondary,
    Video, // cyan, for example to play a video
    Destructive
};

// Two cut corners, and a lip at the lower edge. While the button is pressed, the face moves down with its content.
class ButtonFace : public Graphic
{
public:
    ButtonFace() { touch = true; }
    ButtonKind kind = ButtonKind::Secondary;
    float cut = 18;
    Color offColor = Color::Hex(0x343C4E); // while the button isn't interactable
    void Draw(Painter& paint, const Rect& r) const override;
    Ground GroundNow() const override;

private:
    void OnLateFrame() override;
    const Button* Owned() const;
};

// One of several tabs. The button of the open tab isn't interactable.
class TabFace : public Graphic
{
public:
    TabFace() { touch = true; }
    void Draw(Painter& paint, const Rect& r) const override;
    Ground GroundNow() const override;
};

class SwitchFace : public Graphic // for a Toggle
{
public:
    void Draw(Painter& paint, const Rect& r) const override;
};

class SliderFace : public Graphic
{
public:
    void Draw(Painter& paint, const Rect& r) const override;
};

// A progress bar. `gain` is an increase that is shown in green, after `fill`.
class Bar : public Shape
{
public:
    Bar() { touch = false; }
    float gain = 0;
    Color track = Color::Hex(0x0E1320);
    void Draw(Painter& paint, const Rect& r) const override;
};

// A ring that fills clockwise from the top.
class Ring : public Shape
{
public:
    Ring() { touch = false; }
    int sides = 12; // 24 looks round
    bool flatTop = false;
    float thick = 12; // units; 0: a tenth of its height
    float rim = 0;    // units; width of the track's border on both sides of the filled part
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

class Rays : public Graphic // rays of light
{
public:
    int count = 10;
    float width = 15;         // degrees
    float turn = 0;           // degrees
    Vector2 from{0.5f, 0.5f}; // origin of the rays as a fraction of the rectangle; can be outside of it
    float cut = 0;            // size of the cut top right corner in units
    Color color{1, 1, 1, 0.09f};
    void Draw(Painter& paint, const Rect& r) const override;
};

class PathLine : public Graphic // a line on a map, such as a track
{
public:
    std::vector<Vector2> points; // 0 to 1, from the lower left corner of the rectangle
    bool closed = true;
    float thick = 18;
    float rim = 6; // units of dark border on each side
    Color color = Color::Hex(0xDCE3F3);
    void Draw(Painter& paint, const Rect& r) const override;
};

class Spinner : public Graphic // loading indicator
{
public:
    void Draw(Painter& paint, const Rect& r) const override;
};

class WheelFace : public Graphic // the steering wheel among the touch controls
{
public:
    void Draw(Painter& paint, const Rect& r) const override;
};
