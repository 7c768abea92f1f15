#include "engine/interface/Image.h"
#include "engine/drawing/Material.h"
#include "engine/interface/Glyphs.h"
#include "engine/interface/Sprite.h"

namespace
{
// Calls `draw` with one or two convex outlines that together cover the filled part.
template <class Code>
void Filled(const Rect& r, Filling filling, float fill, Code draw)
{
    const float wide = std::round(r.width * fill), high = std::round(r.height * fill);
    const auto box = [&](float x, float y, float right, float top)
    {
        const Vector2 corners[] = {{x, y}, {right, y}, {right, top}, {x, top}};
        draw(std::span<const Vector2>(corners));
    };
    switch (filling)
    {
    case Filling::Right:
        return box(r.x, r.y, r.x + wide, r.Top());
    case Filling::Left:
        return box(r.Right() - wide, r.y, r.Right(), r.Top());
    case Filling::Up:
        return box(r.x, r.y, r.Right(), r.y + high);
    case Filling::Down:
        return box(r.x, r.Top() - high, r.Right(), r.Top());
    case Filling::Round:
        break;
    }
    const Vector2 middle = glm::round(r.Middle());
    for (int half = 0; half < 2; half++) // right half, then left half
    {
        const float part = Clamp01(fill * 2 - float(half));
        if (part <= 0)
            continue;
        const float side = half ? -1 : 1, x = half ? r.x : r.Right();
        const Vector2 start = half ? Vector2(middle.x, r.y) : Vector2(middle.x, r.Top());
        const Vector2 first{x, start.y}, second{x, half ? r.Top() : r.y}, end{middle.x, second.y};
        const float angle = part * Pi;
        const Vector2 direction = Vector2(std::sin(angle), std::cos(angle)) * side;
        const Vector2 reach = {
            std::abs(direction.x) > 1e-5f ? (x - middle.x) / direction.x : 1e9f,
            std::abs(direction.y) > 1e-5f ? ((direction.y > 0 ? r.Top() : r.y) - middle.y) / direction.y : 1e9f};
        Vector2 outline[6] = {middle, start};
        size_t count = 2;
        const Vector2 last = part >= 1 ? end : middle + direction * std::min(reach.x, reach.y);
        const auto passed = [&](Vector2 corner) // whether the filling goes past this corner
        {
            const Vector2 to = (corner - middle) * side;
            return std::atan2(to.x, to.y) < angle - 1e-4f;
        };
        if (passed(first))
            outline[count++] = first;
        if (passed(second))
            outline[count++] = second;
        outline[count++] = last;
        draw(std::span<const Vector2>(outline, count));
    }
}
}

static Color Times(const Color& a, const Color& b)
{
    return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a};
}

Cuts Image::CutsIn(float unit) const
{
    const float size = std::round(cut * unit);
    switch (corners)
    {
    case Corners::Two:
        return {.topLeft = size, .bottomRight = size};
    case Corners::Tag:
        return {.topRight = size, .bottomLeft = size};
    case Corners::Low:
        return {.bottomRight = size};
    default:
        return {.topRight = size};
    }
}

Fill Shape::Colors(const Painter& paint) const
{
    const Color below = bottom.a >= 0 ? bottom : color;
    const auto mixed = [&](const Color& own, float share)
    { return share > 0 ? Lerp(own, paint.accent.WithAlpha(own.a), share) : own; };
    return {mixed(color, accent.x), mixed(below, accent.y)};
}

void Shape::Draw(Painter& paint, const Rect& r) const
{
    if (fill >= 1)
        paint.Shape(r, CutsIn(paint.unit), Colors(paint));
    else
        Filled(r, filling, Clamp01(fill),
               [&](std::span<const Vector2> outline) { paint.Polygon(outline, Colors(paint)); });
    if (!sprite.empty())
        Image::Draw(paint, r);
}

// Returns the middle part of an image, with the aspect ratio of `place`.
static Rect Covering(const Rect& part, Vector2 size, const Rect& place)
{
    const float wider = size.x * place.height / (size.y * place.width);
    const Vector2 seen{1 / std::max(1.f, wider), std::min(1.f, wider)};
    return {part.x + part.width * (1 - seen.x) / 2, part.y + part.height * (1 - seen.y) / 2, part.width * seen.x,
            part.height * seen.y};
}

void Image::Draw(Painter& paint, const Rect& r) const
{
    if (sprite.empty())
        return;
    if (known != sprite)
    {
        known = sprite;
        icon = Glyphs::Instance().FindIcon(sprite);
        picture = icon ? nullptr : &Sprites::Find(sprite);
    }
    if (icon)
        return DrawIcon(paint, r);
    if (!picture->texture)
        Sprites::Find(sprite); // not loaded yet, or no longer
    if (!picture->texture)
        return;
    Rect shown = r, part = picture->part;
    const bool hasForm = picture->size.x > 0 && picture->size.y > 0;
    if (covers && hasForm)
        part = Covering(part, picture->size, r);
    else if (hasForm)
    {
        const Vector2 size = picture->size * std::min(r.width / picture->size.x, r.height / picture->size.y);
        shown = {std::round(r.x + (r.width - size.x) / 2), std::round(r.y + (r.height - size.y) / 2),
                 std::round(size.x), std::round(size.y)};
    }
    PictureLook look{color, grey, 0};
    if (material)
    {
        look.tint = material->color.a > 0 ? Times(color, material->color) : color;
        look.grey = std::max(grey, material->Get("_Grey").x);
        look.cutOff = material->cutoff;
    }
    if (look.cutOff >= 1)
        return;
    if (fill >= 1)
        paint.Picture(*picture->texture, part, shown, CutsIn(paint.unit), look);
    else
        Filled(shown, filling, Clamp01(fill),
               [&](std::span<const Vector2> outline) { paint.Picture(*picture->texture, part, shown, outline, look); });
}

void Image::DrawIcon(Painter& paint, const Rect& r) const
{
    Color first = color, other = second;
    if (other.a <= 0)
    {
        const Ink& ink = *paint.ink;
        first = Times(ink.ownTones ? icon->first : ink.first, color);
        other = Times(ink.ownTones ? icon->second : ink.second, color);
    }
    paint.Icon(icon, r.Middle(), std::min(r.width, r.height), first, other);
}

DESCRIBE(Image, Graphic, sprite, color, second, fill, filling, cut, corners, covers, grey);
DESCRIBE(Shape, Image, bottom, accent);
