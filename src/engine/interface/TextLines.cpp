#include "engine/interface/TextLines.h"

#include "engine/input/Input.h"

namespace
{
constexpr float lineHeight = 1.15f, paragraphLineHeight = 1.25f; // relative to the font size
constexpr float iconSize = 1.1f, iconGap = 0.12f;                // relative to the surrounding font size
constexpr const char* numberedIcons[] = {"crystal", "coin", "upgrade"};
constexpr char32_t hiddenBracket = 0xE03C; // drawn as <, but doesn't start a tag

struct Atom // a character or an icon with its style
{
    char32_t letter = 0;
    const IconShape* icon = nullptr;
    Font font = Font::Regular;
    float size = 1; // relative to the text's size
    Color color;
    float advance = 0; // relative to the text's size
    bool IsBlank() const { return letter == ' ' && !icon; }
};

struct Line
{
    size_t first, last; // `last` is exclusive
    float width, size;  // relative to the text's size; `size` is the largest in the line
};

// Reused to avoid allocations, because some texts change in every frame.
std::vector<Atom> atoms;
std::vector<Line> lines;

char32_t NextLetter(std::string_view text, size_t& at)
{
    const auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0; };
    const int first = byte(at);
    const int more = first < 0xC0 ? 0 : first < 0xE0 ? 1 : first < 0xF0 ? 2 : 3;
    char32_t letter = more ? char32_t(first & (0x3F >> more)) : char32_t(first);
    for (int i = 1; i <= more; i++)
        letter = letter << 6 | char32_t(byte(at + size_t(i)) & 0x3F);
    at += size_t(more) + 1;
    return letter;
}

bool ReadColor(std::string_view word, Color& into)
{
    struct Named
    {
        std::string_view name;
        unsigned rgb;
    };
    static constexpr Named names[] = {{"red", 0xFF4D4D},    {"green", 0x5BD66F}, {"blue", 0x3DA5FF},
                                      {"yellow", 0xFFC83D}, {"grey", 0x8790A3},  {"white", 0xF4F6FB},
                                      {"orange", 0xFF8A1F}, {"black", 0x0E121B}};
    for (const Named& named : names)
        if (word == named.name)
            return into = Color::Hex(named.rgb, into.a), true;
    unsigned value = 0;
    const auto end = word.data() + word.size();
    if ((word.size() != 7 && word.size() != 9) || word[0] != '#' ||
        std::from_chars(word.data() + 1, end, value, 16).ptr != end)
        return false;
    into = word.size() == 7 ? Color::Hex(value, into.a) : Color::Hex(value >> 8, into.a * float(value & 255) / 255);
    return true;
}

const IconShape* ReadIcon(std::string_view word)
{
    size_t number = 0;
    if (std::from_chars(word.data(), word.data() + word.size(), number).ptr == word.data() + word.size())
        return number < std::size(numberedIcons) ? Glyphs::Instance().FindIcon(numberedIcons[number]) : nullptr;
    return Glyphs::Instance().FindIcon(word);
}

struct Style
{
    bool bold;
    float size;
    Color color;
    bool isKey = false;
};

// Applies a tag. Returns false if it is unknown.
bool ReadTag(std::string_view tag, const TextForm& form, std::vector<Style>& styles)
{
    Style style = styles.back();
    if (tag == "/b" || tag == "/color" || tag == "/size" || tag == "/key")
    {
        if (styles.size() > 1)
            styles.pop_back();
        return true;
    }
    if (tag == "b")
    {
        style.bold = true;
        if (form.strong.a > 0 && style.color == form.color)
            style.color = form.strong;
    }
    else if (tag == "key")
        style.isKey = true;
    else if (tag.starts_with("color="))
    {
        style.color.a = form.color.a;
        if (!ReadColor(tag.substr(6), style.color))
            return false;
    }
    else if (tag.starts_with("size="))
    {
        float units = 0;
        tag.remove_prefix(5);
        if (std::from_chars(tag.data(), tag.data() + tag.size(), units).ptr != tag.data() + tag.size() || units <= 0)
            return false;
        style.size = units * form.unit / form.size;
    }
    else
        return false;
    styles.push_back(style);
    return true;
}

void ReadAtoms(std::string_view text, const TextForm& form)
{
    static std::vector<Style> styles;
    styles.assign(1, {form.bold, 1, form.color});
    atoms.clear();
    for (size_t at = 0; at < text.size();)
    {
        const size_t start = at;
        Atom atom;
        atom.letter = NextLetter(text, at);
        const size_t end = atom.letter == '<' && form.tags ? text.find('>', at) : text.npos;
        if (end != text.npos)
        {
            const std::string_view tag = text.substr(start + 1, end - start - 1);
            if (tag.starts_with("sprite="))
                atom.icon = ReadIcon(tag.substr(7));
            const bool isTag = atom.icon || ReadTag(tag, form, styles); // unknown tags are shown as text
            if (isTag)
                at = end + 1;
            if (isTag && !atom.icon)
                continue;
        }
        if (atom.letter == hiddenBracket)
            atom.letter = '<';
        const Style& style = styles.back();
        if (style.isKey && atom.letter >= 'A' && atom.letter <= 'Z')
            atom.letter = char32_t(Input::letters[atom.letter - 'A']);
        atom.font = style.bold ? Font::Bold : Font::Regular;
        atom.size = style.size;
        atom.color = style.color;
        atom.advance = style.size * (atom.icon             ? iconSize + iconGap
                                     : atom.letter == '\n' ? 0
                                                           : Glyphs::Instance().Advance(atom.font, atom.letter));
        atoms.push_back(atom);
    }
}

float LargestSize(size_t first, size_t last)
{
    float size = 0;
    for (size_t i = first; i < last; i++)
        size = std::max(size, atoms[i].size);
    return size;
}

// Breaks lines at spaces. If a word doesn't fit on a line of its own, this breaks the word, too, and returns false.
// Widths are relative to the text's size.
bool BreakLines(float width)
{
    bool wholeWords = true;
    lines.clear();
    size_t first = 0, blank = 0; // start of the line; index after its last space, where it can break
    float length = 0, lengthToBlank = 0;
    const auto finish = [&](size_t last, float lineWidth, size_t next)
    {
        const float size = LargestSize(first, last), before = lines.empty() ? 1 : lines.back().size;
        lines.push_back({first, last, lineWidth, size > 0 ? size : before}); // `before`: for empty lines
        first = next;
        blank = 0;
        length = 0;
    };
    for (size_t i = 0; i < atoms.size(); i++)
    {
        const Atom& atom = atoms[i];
        if (atom.letter == '\n' && !atom.icon)
        {
            finish(i, length, i + 1);
            continue;
        }
        if (atom.IsBlank())
        {
            blank = i + 1;
            lengthToBlank = length;
        }
        else if (width > 0 && length + atom.advance > width + 0.001f && i > first)
        {
            wholeWords &= blank != 0;
            if (blank)
                finish(blank - 1, lengthToBlank, blank);
            else
                finish(i, length, i);
            for (size_t j = first; j < i; j++)
                length += atoms[j].advance;
        }
        length += atom.advance;
    }
    finish(atoms.size(), length, atoms.size());
    return wholeWords;
}

Vector2 BlockSize(const TextForm& form) // relative to the text's size
{
    Vector2 size{0, 0};
    for (const Line& line : lines)
    {
        size.x = std::max(size.x, line.width);
        size.y += line.size * (form.paragraph ? paragraphLineHeight : lineHeight);
    }
    return size;
}

// Returns the font size in whole pixels at which the text fits, and breaks the lines for it. Paragraphs wrap before
// they shrink, other texts shrink before they wrap.
int FitSize(const TextForm& form, Vector2 box, bool& fits)
{
    const int full = std::max(1, int(std::lround(form.size)));
    const int smallest = std::max(1, int(std::ceil(float(full) * TextLines::Smallest)));
    // A box made for this text can be slightly too small, because the sizes of letters and box are rounded.
    const Vector2 room = box * std::max(1.f, float(full) / form.size) + 1.f;
    const auto fitsAt = [&](int pixels, bool wrap)
    {
        if (wrap && !BreakLines(box.x / float(pixels)))
            return false;
        const Vector2 size = BlockSize(form) * float(pixels);
        return (box.x <= 0 || size.x <= room.x) && (box.y <= 0 || size.y <= room.y);
    };
    fits = true;
    if (!form.paragraph || box.x <= 0)
    {
        BreakLines(0);
        for (int pixels = full; pixels >= smallest; pixels--)
            if (fitsAt(pixels, false))
                return pixels;
    }
    if (box.x > 0)
        for (int pixels = full; pixels >= smallest; pixels--)
            if (fitsAt(pixels, true))
                return pixels;
    fits = false;
    int pixels = smallest; // small text is still better than a broken word
    while (box.x > 0 && !BreakLines(box.x / float(pixels)) && pixels > smallest / 2)
        pixels--;
    return pixels;
}
}

static Color LayerColor(const IconShape& icon, size_t layer, const Color& text, const Color& second)
{
    const bool isFirst = icon.layers[layer].tone == Tone::First;
    if (second.a > 0)
        return isFirst ? text : second;
    const Color own = isFirst ? icon.first : icon.second;
    return own.WithAlpha(own.a * text.a);
}

void TextLines::LayOut(std::string_view text, const TextForm& form, Vector2 box)
{
    Glyphs& glyphs = Glyphs::Instance();
    generation = glyphs.Generation();
    letters.clear();
    ReadAtoms(text, form);
    pixels = FitSize(form, box, fits);
    const auto scale = float(pixels);
    size = BlockSize(form) * scale;
    lines = int(::lines.size());

    const Vector2 share = ShareOf(form.align);
    float top = box.y > 0 ? size.y + (box.y - size.y) * share.y : size.y;
    for (const Line& line : ::lines)
    {
        const float lineHigh = line.size * (form.paragraph ? paragraphLineHeight : lineHeight) * scale;
        const float letterHigh = (glyphs.Ascent() + glyphs.Descent()) * line.size * scale;
        const float base = std::round(top - (lineHigh - letterHigh) / 2 - glyphs.Ascent() * line.size * scale);
        float pen = ((box.x > 0 ? box.x : size.x) - line.width * scale) * share.x;
        const auto add = [&](const Glyph& glyph, float y, const Color& color)
        {
            if (glyph.width)
                letters.push_back(
                    {glyph, int16_t(std::lround(pen) + glyph.left), int16_t(int(y) + glyph.top - glyph.height), color});
        };
        const float start = pen;
        const auto addLine = [&](bool isOutline)
        {
            pen = start;
            for (size_t i = line.first; i < line.last; i++)
            {
                const Atom& atom = atoms[i];
                const int high = std::max(1, int(std::lround(atom.size * scale)));
                if (atom.icon && !isOutline)
                {
                    const int side = int(std::lround(float(high) * iconSize));
                    const float y = std::round(base + float(high) * 0.36f - float(side) / 2); // centered on digits
                    for (size_t layer = 0; layer < atom.icon->layers.size(); layer++)
                        add(glyphs.IconGlyph(*atom.icon, int(layer), side), y,
                            LayerColor(*atom.icon, layer, atom.color, form.second));
                }
                else if (!atom.icon && !atom.IsBlank())
                    add(glyphs.Letter(atom.font, atom.letter, high, isOutline ? form.edge : 0), base,
                        isOutline ? Color::Hex(0x0E121B, atom.color.a * 0.85f) : atom.color);
                pen += atom.advance * scale;
            }
        };
        if (form.edge)
            addLine(/*isOutline*/ true); // below all letters of the line
        addLine(false);
        top -= lineHigh;
    }
}

Vector2 MeasureText(std::string_view text, const TextForm& form, float width)
{
    ReadAtoms(text, form);
    BreakLines(width / form.size);
    return BlockSize(form) * form.size;
}

std::string WithoutMissingLetters(std::string_view typed)
{
    std::string seen;
    for (size_t from = 0, to = 0; from < typed.size(); from = to)
        if (Glyphs::Instance().Has(NextLetter(typed, to)))
            seen += typed.substr(from, to - from);
    return seen;
}

std::string WithoutTags(std::string_view name)
{
    std::string safe;
    for (const char c : name)
        if (c == '<')
            safe += "\uE03C";
        else
            safe += c;
    return safe;
}
