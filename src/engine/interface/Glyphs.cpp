#include "engine/interface/Glyphs.h"
#include "engine/core/DataFolder.h"
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace
{
constexpr const char* fontFiles[] = {"/usr/share/fonts/truetype/play/Play-Regular.ttf",
                                     "/usr/share/fonts/truetype/play/Play-Bold.ttf"};
constexpr const char* iconFiles[] = {"icons.svg", "decals.svg"};
constexpr unsigned firstTone = 0xF4F6FB, secondTone = 0x8494B5; // default colors of icons

uint64_t LetterKey(Font font, char32_t letter, int pixels, int edge)
{
    return uint64_t(letter) | uint64_t(pixels) << 24 | uint64_t(edge) << 40 | uint64_t(font) << 48;
}

// Reads paths like `M x y L x y ... Z`. ReadIcons reports all other commands.
std::vector<IconLayer::Outline> ReadPath(std::string_view text)
{
    std::vector<IconLayer::Outline> path;
    const char *at = text.data(), *end = at + text.size();
    while (at < end)
    {
        if (*at == 'M')
            path.emplace_back();
        if ((*at < '0' || *at > '9') && *at != '-')
        {
            at++;
            continue;
        }
        Vector2 point;
        at = std::from_chars(at, end, point.x).ptr;
        while (at < end && (*at == ' ' || *at == ','))
            at++;
        at = std::from_chars(at, end, point.y).ptr;
        if (!path.empty())
            path.back().push_back(point);
    }
    return path;
}

std::string_view Attribute(std::string_view tag, std::string_view name) // `name` includes the =" after it
{
    const size_t from = tag.find(name);
    if (from == tag.npos)
        return {};
    tag.remove_prefix(from + name.size());
    return tag.substr(0, tag.find('"'));
}

Color ReadTone(std::string_view symbol, std::string_view name, unsigned otherwise)
{
    const size_t at = symbol.find(name);
    if (at != symbol.npos)
        std::from_chars(symbol.data() + at + name.size(), symbol.data() + at + name.size() + 6, otherwise, 16);
    return Color::Hex(otherwise);
}
}

struct Glyphs::Faces
{
    FT_Library library = nullptr;
    FT_Face face[2] = {};
    int pixels[2] = {};

    FT_Face Sized(Font font, int size)
    {
        const int i = int(font);
        if (face[i] && pixels[i] != size)
            FT_Set_Pixel_Sizes(face[i], 0, FT_UInt(pixels[i] = size));
        return face[i];
    }
};

Glyphs& Glyphs::Instance()
{
    static Glyphs glyphs;
    return glyphs;
}

Glyphs::Glyphs() : faces(std::make_unique<Faces>()), texels(size_t(Size) * Size)
{
    FT_Init_FreeType(&faces->library);
    for (int i = 0; i < 2; i++)
        if (FT_New_Face(faces->library, fontFiles[i], 0, &faces->face[i]))
            LogError("font ", fontFiles[i], " not found; install the package fonts-play");
    if (const FT_Face face = faces->face[0])
    {
        ascent = float(face->ascender) / face->units_per_EM;
        descent = -float(face->descender) / face->units_per_EM;
    }
    ReadIcons();
}

Glyphs::~Glyphs()
{
    FT_Done_FreeType(faces->library);
}

bool Glyphs::Has(char32_t letter) const
{
    const FT_Face face = faces->face[0];
    return !face || FT_Get_Char_Index(face, letter);
}

float Glyphs::Advance(Font font, char32_t letter)
{
    const auto [found, isNew] = advances.try_emplace(LetterKey(font, letter, 0, 0));
    const FT_Face face = faces->face[int(font)];
    if (isNew && face && !FT_Load_Char(face, letter, FT_LOAD_NO_SCALE))
    {
        const FT_Glyph_Metrics& size = face->glyph->metrics;
        found->second = float(size.horiAdvance) / face->units_per_EM;
        if (letter == U'ъ') // in bold, it is much wider than its advance in the font, and would cover the next letter
            found->second = std::max(found->second, float(size.horiBearingX + size.width) / face->units_per_EM + 0.03f);
    }
    return found->second;
}

const Glyph& Glyphs::Letter(Font font, char32_t letter, int pixels, int edge)
{
    const uint64_t key = LetterKey(font, letter, pixels, edge);
    if (const auto found = glyphs.find(key); found != glyphs.end())
        return found->second;
    const FT_Face face = faces->Sized(font, pixels);
    FT_Glyph glyph;
    if (!face || FT_Load_Char(face, letter, FT_LOAD_TARGET_LIGHT) || FT_Get_Glyph(face->glyph, &glyph))
        return Keep(key, 0, 0, 0, 0, nullptr, 0);
    if (edge)
    {
        FT_Stroker stroker;
        FT_Stroker_New(faces->library, &stroker);
        FT_Stroker_Set(stroker, edge * 64, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true);
    const auto* picture = FT_BitmapGlyph(glyph);
    const FT_Bitmap& bitmap = picture->bitmap;
    const Glyph& kept =
        Keep(key, int(bitmap.width), int(bitmap.rows), picture->left, picture->top, bitmap.buffer, bitmap.pitch);
    FT_Done_Glyph(glyph);
    return kept;
}

const Glyph& Glyphs::IconGlyph(const IconShape& icon, int layer, int pixels)
{
    const uint64_t key = uint64_t(icon.number) | uint64_t(layer) << 12 | uint64_t(pixels) << 24 | 1ull << 56;
    if (const auto found = glyphs.find(key); found != glyphs.end())
        return found->second;
    return Keep(key, pixels, pixels, 0, pixels, DrawIcon(icon, layer, pixels).data(), pixels);
}

std::vector<uint8_t> Glyphs::DrawIcon(const IconShape& icon, int layer, int pixels) const
{
    // Paths of the same tone can overlap. In a single outline, the even-odd rule would leave holes there.
    std::vector<uint8_t> sum(size_t(pixels) * pixels), one(sum.size());
    using Number = decltype(FT_Outline::n_points); // signed in older versions of the library, and so are the tags
    std::vector<FT_Vector> points;
    std::vector<std::remove_pointer_t<decltype(FT_Outline::tags)>> tags;
    std::vector<Number> ends;
    const float scale = float(pixels) / IconSize * 64;
    for (const auto& path : icon.layers[size_t(layer)].paths)
    {
        points.clear(), ends.clear();
        for (const auto& outline : path)
        {
            for (const Vector2 p : outline)
                points.push_back({FT_Pos(std::lround(p.x * scale)), FT_Pos(std::lround((IconSize - p.y) * scale))});
            ends.push_back(Number(points.size() - 1));
        }
        tags.assign(points.size(), FT_CURVE_TAG_ON);
        FT_Outline outline{Number(ends.size()), Number(points.size()), points.data(),
                           tags.data(),         ends.data(),           FT_OUTLINE_EVEN_ODD_FILL};
        std::fill(one.begin(), one.end(), uint8_t(0));
        FT_Bitmap bitmap{};
        bitmap.rows = bitmap.width = unsigned(pixels);
        bitmap.pitch = pixels;
        bitmap.buffer = one.data();
        bitmap.num_grays = 256;
        bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
        FT_Outline_Get_Bitmap(faces->library, &outline, &bitmap);
        for (size_t i = 0; i < sum.size(); i++)
            sum[i] = uint8_t(std::min(255, sum[i] + one[i]));
    }
    return sum;
}

const Glyph& Glyphs::Keep(uint64_t key, int width, int height, int left, int top, const uint8_t* from, int pitch)
{
    if (rowX + width + 1 > Size)
    {
        rowX = 1;
        rowY += rowHeight + 1;
        rowHeight = 0;
    }
    if (width + 2 > Size || rowY + height + 1 > Size)
    {
        static const Glyph nothing;
        full = true;
        return nothing;
    }
    for (int y = 0; y < height; y++)
        std::copy_n(from + y * pitch, width, &texels[size_t(rowY + y) * Size + size_t(rowX)]);
    if (width)
    {
        changedFirst = std::min(changedFirst, rowY);
        changedLast = std::max(changedLast, rowY + height);
    }
    const Glyph glyph{uint16_t(rowX), uint16_t(rowY), uint16_t(width), uint16_t(height), int16_t(left), int16_t(top)};
    rowX += width + 1;
    rowHeight = std::max(rowHeight, height);
    return glyphs[key] = glyph;
}

void Glyphs::ClearWhenFull()
{
    if (!full)
        return;
    full = false;
    generation++;
    glyphs.clear();
    std::fill(texels.begin(), texels.end(), uint8_t(0));
    rowX = rowY = 1;
    rowHeight = 0;
    changedFirst = 0;
    changedLast = Size;
}

bool Glyphs::TakeChangedRows(int& first, int& last)
{
    first = changedFirst;
    last = changedLast;
    changedFirst = Size;
    changedLast = 0;
    return first < last;
}

const IconShape* Glyphs::FindIcon(std::string_view name) const
{
    const auto found = std::lower_bound(icons.begin(), icons.end(), name,
                                        [](const NamedIcon& icon, std::string_view n) { return icon.name < n; });
    return found != icons.end() && found->name == name ? &found->shape : nullptr;
}

std::vector<std::string_view> Glyphs::IconNames() const
{
    std::vector<std::string_view> names;
    for (const NamedIcon& icon : icons)
        names.push_back(icon.name);
    return names;
}

void Glyphs::ReadIcons()
{
    for (const char* name : iconFiles)
        if (const std::optional<std::string> file = ReadData(name))
            ReadIcons(name, *file);
        else
            LogError("no icons: data/", name, " is missing");
    std::sort(icons.begin(), icons.end(), [](const NamedIcon& a, const NamedIcon& b) { return a.name < b.name; });
}

void Glyphs::ReadIcons(std::string_view file, std::string_view text)
{
    for (size_t at = 0; (at = text.find("<symbol ", at)) != text.npos;)
    {
        const size_t end = text.find("</symbol>", at);
        const std::string_view symbol = text.substr(at, end - at);
        NamedIcon icon{std::string(Attribute(symbol, "id=\"")), {}};
        icon.shape.number = int(icons.size());
        icon.shape.first = ReadTone(symbol, "--a:#", firstTone);
        icon.shape.second = ReadTone(symbol, "--b:#", secondTone);
        const auto refuse = [&](std::string_view what) // drawing programs write commands that ReadPath doesn't know
        {
            LogError(file, ":", 1 + std::count(text.begin(), text.begin() + long(at), '\n'), ": ", icon.name,
                     " contains \"", what, "\"; only paths with M, L and Z and absolute coordinates are supported");
        };
        for (size_t from = 0; (from = symbol.find('<', from + 1)) != symbol.npos;)
        {
            const std::string_view path = symbol.substr(from, symbol.find('>', from) - from);
            if (path.starts_with("</"))
                continue;
            if (!path.starts_with("<path "))
            {
                refuse(path.substr(1, path.find(' ') - 1));
                continue;
            }
            const std::string_view drawn = Attribute(path, " d=\"");
            if (const size_t other = drawn.find_first_not_of("MLZ0123456789-., \n"); other != drawn.npos)
                refuse(drawn.substr(other, 1));
            const Tone tone = Attribute(path, "class=\"") == "b" ? Tone::Second : Tone::First;
            auto& layers = icon.shape.layers;
            if (layers.empty() || layers.back().tone != tone)
                layers.push_back({tone, {}});
            layers.back().paths.push_back(ReadPath(drawn));
        }
        icons.push_back(std::move(icon));
        at = end;
    }
}
