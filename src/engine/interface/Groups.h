#pragma once
// Components that rule over what lies below their object.
#include "engine/core/Component.h"
#include "engine/interface/Anchor.h"

// Places its children. A child's own size counts; where it has none, it takes what its content needs.
class LayoutGroup : public Component
{
public:
    float gap = 0;
    Vector4 padding{0, 0, 0, 0};    // left, top, right, bottom
    Anchor align = Anchor::TopLeft; // of all children together
    virtual void Arrange(Object& owner, Vector2 size) = 0;
    virtual Vector2 Wish(const Object& owner, float width) const = 0; // 0: as wide as it likes
};

class Line : public LayoutGroup // one after the other; across it, children without a size fill it
{
public:
    bool equal = false; // children share the length
    void Arrange(Object& owner, Vector2 size) override;
    Vector2 Wish(const Object& owner, float width) const override;

private:
    virtual int Axis() const = 0;
    std::vector<Vector2> sizes; // while it arranges; kept with its memory
};

class Row : public Line // children of their own height stand in the middle of it
{
public:
    Row() { align = Anchor::Left; }

private:
    int Axis() const override { return 0; }
};

class Column : public Line
{
private:
    int Axis() const override { return 1; }
};

class Grid : public LayoutGroup // left to right, then down
{
public:
    Vector2 cell{100, 100};
    int columns = 0;    // 0: as many as fit
    bool equal = false; // cells share the width
    void Arrange(Object& owner, Vector2 size) override;
    Vector2 Wish(const Object& owner, float width) const override;

private:
    int ColumnsIn(float width, int children) const;
};

class Mask : public Component // nothing below is seen or touched outside the rectangle
{
public:
    float room = 0; // units more on each side, for the frame of what keys have chosen
};

class Fade : public Component // of everything here and below
{
public:
    float alpha = 1;
};

// One colour for everything here and below that asks for it: the rarity of an item, a cup's own.
class Accent : public Component
{
public:
    Color color;
};
