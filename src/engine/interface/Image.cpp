#include "engine/interface/Image.h"
#include "engine/drawing/Material.h"
#include "engine/interface/Glyphs.h"
#include "engine/interface/Sprite.h"

static Rect Filled(const Rect& r, float fill)
{
    return {r.x, r.y, std::round(r.width * Clamp01(fill)), r.height};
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
        paint.Shape(Filled(r, fill), Colors(paint));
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
        Sprites::Find(sprite); // it isn't loaded yet, or was unloaded: requests it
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
    const PictureLook look{color, grey, material ? material->cutoff : 0};
    if (look.cutOff >= 1)
        return;
    if (fill >= 1)
        return paint.Picture(*picture->texture, part, shown, CutsIn(paint.unit), look);
    part.width *= Clamp01(fill);
    paint.Picture(*picture->texture, part, Filled(shown, fill), Cuts(), look);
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

DESCRIBE(Image, Graphic, sprite, color, second, fill, cut, corners, covers, grey);
DESCRIBE(Shape, Image, bottom, accent);
