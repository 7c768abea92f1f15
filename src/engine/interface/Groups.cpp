#include "engine/interface/Groups.h"
#include "engine/core/Object.h"
#include "engine/interface/Layout.h"

namespace
{
template <class Code>
void ForEach(const Object& owner, Code code) // for each child that takes part in the layout
{
    for (int i = 0; i < owner.ChildCount(); i++)
        if (Object& child = owner.Child(i); child.IsSwitchedOn())
            if (Rectangle& rectangle = Rectangle::Of(child); !rectangle.ignoreLayout)
                code(child, rectangle);
}

Vector2 WantedSize(Object& child, const Rectangle& r, float width)
{
    Vector2 size = r.OwnSize();
    if (size.x <= 0 || size.y <= 0)
    {
        const Vector2 preferred = Layout::PreferredSizeOf(child, size.x > 0 ? size.x : width);
        size = {size.x > 0 ? size.x : preferred.x, size.y > 0 ? size.y : preferred.y};
    }
    return glm::max(size, r.minSize);
}

Vector2 Inside(const Vector4& padding, Vector2 size)
{
    return size - Vector2(padding.x + padding.z, padding.y + padding.w);
}
}

void Line::Arrange(Object& owner, Vector2 size)
{
    const int axis = Axis(), across = 1 - axis;
    const Vector2 inside = Inside(padding, size);
    float length = -gap, pliable = 0;
    int growing = 0;
    sizes.clear();
    ForEach(owner,
            [&](Object& child, Rectangle& r)
            {
                Vector2 wanted = WantedSize(child, r, axis == 1 ? inside.x : 0);
                if (r.OwnSize()[across] <= 0 && !r.Fits(across))
                    wanted[across] = inside[across];
                if (r.OwnSize()[axis] <= 0)
                    pliable += wanted[axis];
                growing += r.grow;
                length += wanted[axis] + gap;
                sizes.push_back(wanted);
            });
    float left = inside[axis] - length;
    const float count = float(sizes.size()), even = (inside[axis] - gap * (count - 1)) / count;
    // Children without a size, such as texts, shrink if there isn't enough space.
    const float squeeze = left < 0 && !growing && pliable > 0 ? std::max(0.0f, 1 + left / pliable) : 1;
    left = squeeze < 1 ? 0 : left;

    const Vector2 share = {ShareOf(align).x, 1 - ShareOf(align).y}; // from the upper left corner
    Vector2 place{padding.x, padding.y};
    if (!growing && !equal)
        place[axis] += left * share[axis];
    size_t i = 0;
    ForEach(owner,
            [&](Object&, Rectangle& r)
            {
                Vector2 own = sizes[i++];
                if (equal)
                    own[axis] = even;
                else if (r.grow)
                    own[axis] = std::max(0.0f, own[axis] + left / float(growing));
                else if (r.OwnSize()[axis] <= 0)
                    own[axis] *= squeeze;
                Vector2 at = place;
                at[across] += (inside[across] - own[across]) * share[across];
                r.SetSlot(at, own);
                place[axis] += own[axis] + gap;
            });
}

Vector2 Line::PreferredSize(const Object& owner, float width) const
{
    const int axis = Axis();
    const float inside = width > 0 && axis == 1 ? Inside(padding, {width, 0}).x : 0;
    Vector2 preferred{0, 0};
    preferred[axis] = -gap;
    ForEach(owner,
            [&](Object& child, Rectangle& r)
            {
                const Vector2 wanted = WantedSize(child, r, inside);
                preferred[axis] += wanted[axis] + gap;
                preferred[1 - axis] = std::max(preferred[1 - axis], wanted[1 - axis]);
            });
    return glm::max(preferred, Vector2(0, 0)) - Inside(padding, {0, 0});
}

int Grid::ColumnsIn(float width, int children) const
{
    if (columns > 0 || width <= 0)
        return std::max(1, columns > 0 ? columns : children);
    return std::max(1, int((Inside(padding, {width, 0}).x + gap + 0.01f) / (cell.x + gap)));
}

void Grid::Arrange(Object& owner, Vector2 size)
{
    int count = 0, i = 0;
    ForEach(owner, [&](Object&, Rectangle&) { count++; });
    const int wide = std::min(ColumnsIn(size.x, count), std::max(count, 1)), high = (count + wide - 1) / wide;
    const Vector2 share = {ShareOf(align).x, 1 - ShareOf(align).y};
    const Vector2 one = {equal ? (Inside(padding, size).x + gap) / float(wide) - gap : cell.x, cell.y};
    const Vector2 step = one + gap, used = Vector2(wide, high) * step - gap;
    const Vector2 start = Vector2(padding.x, padding.y) + (Inside(padding, size) - used) * share;
    ForEach(owner,
            [&](Object&, Rectangle& r)
            {
                r.SetSlot(start + Vector2(i % wide, i / wide) * step, one);
                i++;
            });
}

Vector2 Grid::PreferredSize(const Object& owner, float width) const
{
    int count = 0;
    ForEach(owner, [&](Object&, Rectangle&) { count++; });
    const int wide = ColumnsIn(width, count), high = (count + wide - 1) / wide;
    return Vector2(std::min(wide, count), high) * (cell + gap) - (count ? gap : 0.0f) - Inside(padding, {0, 0});
}

DESCRIBE(LayoutGroup, Component, gap, padding, align);
DESCRIBE(Line, LayoutGroup, equal);
DESCRIBE(Row, Line);
DESCRIBE(Column, Line);
DESCRIBE(Grid, LayoutGroup, cell, columns, equal);
DESCRIBE(Mask, Component, room);
DESCRIBE(Fade, Component, alpha);
DESCRIBE(Accent, Component, color);
