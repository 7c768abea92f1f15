#pragma once
// Components that affect everything below their object.
#include "engine/core/Component.h"
#include "engine/interface/Anchor.h"

// Arranges its children. Those without a size get the size of their content.
class LayoutGroup : public Component
{
public:
    float gap = 0;
    Vector4 padding{0, 0, 0, 0};    // left, top, right, bottom
    Anchor align = Anchor::TopLeft; // of the children as a whole
    virtual void Arrange(Object& owner, Vector2 size) = 0;
    virtual Vector2 PreferredSize(const Object& owner, float width) const = 0; // width 0: no limit
};

class Line : public LayoutGroup // children one after another; in the other direction, those without a size fill it
{
public:
    bool equal = false; // all children get the same length
    void Arrange(Object& owner, Vector2 size) override;
    Vector2 PreferredSize(const Object& owner, float width) const override;

private:
    virtual int Axis() const = 0;
    std::vector<Vector2> sizes; // buffer for Arrange, reused to avoid allocations
};

class Row : public Line // children with a height are centered vertically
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
    bool equal = false; // cells share the whole width
    void Arrange(Object& owner, Vector2 size) override;
    Vector2 PreferredSize(const Object& owner, float width) const override;

private:
    int ColumnsIn(float width, int children) const;
};

class Mask : public Component // clips what is below it, for drawing and for touches
{
public:
    float room = 0; // additional units on each side, for the frame around an item that is selected with keys
};

class Fade : public Component // opacity of the object and everything below it
{
public:
    float alpha = 1;
};

// A color for the object and everything below it that uses an accent, such as the rarity of an item or a cup's color.
class Accent : public Component
{
public:
    Color color;
};
