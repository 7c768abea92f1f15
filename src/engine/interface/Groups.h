#pragma once
// Components that affect the children of their object, or everything below it.
#include "engine/core/Component.h"
#include "engine/interface/Anchor.h"

// Base class for components that arrange the children of their object.
class LayoutGroup : public Component
{
public:
    float gap = 0;
    Vector4 padding{0, 0, 0, 0}; // left, top, right, bottom
    Anchor align = Anchor::TopLeft;
    virtual void Arrange(Object& owner, Vector2 size) = 0;
    virtual Vector2 PreferredSize(const Object& owner, float width) const = 0; // width 0: no limit
};

// Places children one after another. Children without a size are as long as their content. In the other direction, they
// fill the line, unless their `fit` includes it.
class Line : public LayoutGroup
{
public:
    bool equal = false; // all children get the same length
    void Arrange(Object& owner, Vector2 size) override;
    Vector2 PreferredSize(const Object& owner, float width) const override;

private:
    virtual int Axis() const = 0;
    std::vector<Vector2> sizes; // buffer for Arrange, reused to avoid allocations
};

class Row : public Line // from left to right, by default centered vertically
{
public:
    Row() { align = Anchor::Left; }

private:
    int Axis() const override { return 0; }
};

class Column : public Line // from top to bottom
{
private:
    int Axis() const override { return 1; }
};

class Grid : public LayoutGroup // row by row, from the top left; all cells have the same size
{
public:
    Vector2 cell{100, 100};
    int columns = 0;    // 0: as many as fit
    bool equal = false; // cells share the whole width
    void Arrange(Object& owner, Vector2 size) override;
    Vector2 PreferredSize(const Object& owner, float width) const override;

private:
    int ColumnsIn(float width, int children) const;
};

class Mask : public Component // clips the object and everything below it, for drawing and for touches
{
public:
    float room = 0; // additional units on each side, for the frame around the item that has the focus
};

class Fade : public Component // opacity of the object and everything below it
{
public:
    float alpha = 1;
};

// The accent color for the object and everything below it, such as the color of an item's rarity. Graphics with an
// `accent` use it.
class Accent : public Component
{
public:
    Color color;
};
