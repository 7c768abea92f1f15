#include "engine/interface/Text.h"
#include "engine/interface/Canvas.h"
#include "engine/storage/Texts.h"

static std::vector<std::string_view> Icons()
{
    return Glyphs::Instance().IconNames();
}

const std::string& Text::GetText() const
{
    if (!key.empty() && language != Texts::Language())
    {
        language = Texts::Language();
        text = key.starts_with("ID_") ? Texts::Get(key, sheet) : Texts::Get("ID_ui_" + key, "ui");
    }
    return text;
}

void Text::SetText(std::string_view words)
{
    text = words;
    key.clear();
}

void Text::SetKeyOf(std::string_view name, std::string_view inSheet)
{
    key = name;
    sheet = inSheet;
    language = -1;
}

TextForm Text::Form(float unit) const
{
    TextForm form;
    form.size = size * unit;
    form.bold = bold;
    form.paragraph = paragraph;
    form.tags = tags;
    form.align = align;
    form.edge = int(std::lround(edge * unit));
    form.unit = unit;
    return form;
}

float Text::IconSize() const
{
    return icon.empty() ? 0 : iconSize > 0 ? iconSize : size * (iconAbove ? 1.8f : 1.45f);
}

Vector2 Text::PreferredSize(float width) const
{
    const float beside = IconSize() + (icon.empty() || GetText().empty() ? 0 : gap), sides = 2 * margin;
    const float room = paragraph ? std::max(0.0f, width - sides - (iconAbove ? 0 : beside)) : 0;
    const auto isSame = [&](const Measured& known)
    {
        return known.width == room && known.letters == size && known.bold == bold && known.paragraph == paragraph &&
               known.tags == tags && known.text == GetText();
    };
    if (!isSame(measured[0]))
        std::swap(measured[0], measured[1]);
    if (!isSame(measured[0]))
    {
        const Vector2 taken = GetText().empty() ? Vector2(0, 0) : MeasureText(GetText(), Form(1), room);
        measured[0] = {GetText(), size, room, bold, paragraph, tags, taken};
    }
    const Vector2 preferred = measured[0].size;
    if (iconAbove)
        return {std::max(std::ceil(preferred.x), IconSize()) + sides, preferred.y + beside};
    return {std::ceil(preferred.x) + beside + sides, std::max(preferred.y, IconSize())};
}

int Text::Lines(float width) const
{
    TextLines laid;
    laid.LayOut(GetText(), Form(1), {width, 0});
    return laid.lines;
}

// Chooses colors that are legible on the background below the text.
static void ApplyInk(TextForm& form, const Text& text, const Painter& paint)
{
    const Ink& ink = *paint.ink;
    const Color& color = text.color;
    const bool isFromInk = color.r == 1 && color.g == 1 && color.b == 1;
    form.color = isFromInk ? (text.faint ? ink.faint : ink.text).WithAlpha(color.a) : color;
    if (text.isWarning)
        form.color = ink.warning;
    if (text.accent > 0)
        form.color = Lerp(form.color, paint.accent.WithAlpha(form.color.a), text.accent);
    if (isFromInk && text.faint) // <b> stands out, such as the 7 in "7/11"
        form.strong = ink.text.WithAlpha(color.a);
    form.bold |= ink.bold;
    form.second = ink.ownTones ? Color{0, 0, 0, 0} : ink.second;
}

void Text::Draw(Painter& paint, const Rect& whole) const
{
    const float side = std::round(margin * paint.unit);
    const Rect r{whole.x + side, whole.y, whole.width - 2 * side, whole.height};
    TextForm form = Form(paint.unit);
    ApplyInk(form, *this, paint);

    // Icon and text are aligned together, as one block.
    const float iconPixels = std::round(IconSize() * paint.unit);
    const float between = icon.empty() || GetText().empty() ? 0 : std::round(gap * paint.unit);
    const float taken = iconPixels + between;
    const Vector2 box = iconAbove ? Vector2(r.width, r.height - taken) : Vector2(r.width - taken, r.height);
    if (laidForm != form || laidBox != box || laidText != GetText() ||
        lines.generation != Glyphs::Instance().Generation())
    {
        laidForm = form;
        laidBox = box;
        laidText = GetText();
        lines.LayOut(laidText, form, glm::max(box, Vector2(1, 1)));
    }
    const Vector2 share = ShareOf(align);
    if (knownIcon != icon)
    {
        knownIcon = icon;
        shape = Glyphs::Instance().FindIcon(icon);
        if (!shape && !icon.empty())
            LogError(Owner().Path(), ": ", OneOf<Icons>(icon));
    }
    if (icon.empty() || !shape)
        return DrawLines(paint, {r.x, r.y});

    const Ink& ink = *paint.ink;
    const Color first = ink.ownTones ? shape->first : ink.first;
    const Color second = accent > 0 ? form.color : ink.ownTones ? shape->second : ink.second;
    if (iconAbove)
    {
        const float block = lines.size.y + taken, low = r.y + (r.height - block) * share.y;
        const float x = r.x + (r.width - iconPixels) * share.x + iconPixels / 2;
        paint.Icon(shape, {x, low + block - iconPixels / 2}, iconPixels, first, second);
        DrawLines(paint, {r.x, low - (box.y - lines.size.y) * share.y});
    }
    else
    {
        const float block = lines.size.x + taken, left = r.x + (r.width - block) * share.x;
        const float y = r.y + (r.height - iconPixels) * share.y + iconPixels / 2;
        paint.Icon(shape, {left + (iconAfter ? block - iconPixels / 2 : iconPixels / 2), y}, iconPixels, first, second);
        DrawLines(paint, {left + (iconAfter ? 0 : taken) - (box.x - lines.size.x) * share.x, r.y});
    }
}

void Text::Prepare(std::string_view letters) const
{
    TextLines unseen; // laying out letters rasterizes them
    TextForm form = Form(Canvas::PixelsPerUnit());
    form.tags = false;
    unseen.LayOut(letters, form, {0, 0});
}

void Text::DrawLines(Painter& paint, Vector2 lowerLeft) const
{
    if (drop > 0)
    {
        static const Color shade = Color::Hex(0x0E121B, 0.75f);
        paint.Text(lines, lowerLeft - Vector2(0, std::round(drop * paint.unit)), &shade);
    }
    paint.Text(lines, lowerLeft);
}

DESCRIBE_CHECK(Text, icon, OneOf<Icons>);
DESCRIBE(Text, Graphic, text, key, sheet, size, bold, faint, paragraph, align, color, accent, tags, edge, drop, margin,
         icon, iconSize, gap, iconAbove, iconAfter, SetText, SetKey);
