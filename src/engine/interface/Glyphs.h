#pragma once
// An atlas of characters and icons. Each one is rasterized when it is first needed at a size.
#include "engine/maths/Maths.h"
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

enum class Font : uint8_t
{
    Regular,
    Bold
};

enum class Tone : uint8_t // icons have two colors
{
    First,
    Second
};

struct Glyph // in pixels
{
    uint16_t x = 0, y = 0, width = 0, height = 0; // in the atlas, from its upper left corner
    int16_t left = 0, top = 0;                    // from the pen to its left edge, and from the baseline up to its top
};

struct IconLayer // later layers cover earlier ones
{
    using Outline = std::vector<Vector2>;
    Tone tone = Tone::First;
    // Points on a grid of 48 x 48, y downward. Each path is filled with the even-odd rule; where paths overlap, the
    // icon is filled, too.
    std::vector<std::vector<Outline>> paths;
};

struct IconShape
{
    int number = 0; // unique, from 0
    std::vector<IconLayer> layers;
    Color first, second; // on dark backgrounds; white and grey unless the SVG sets others, as for coins
};

class Glyphs
{
public:
    static constexpr int Size = 2048; // width and height of the atlas; one byte per texel
    static constexpr float IconSize = 48;

    static Glyphs& Instance();
    ~Glyphs();

    bool Has(char32_t letter) const; // false: the character is shown as a gap

    // --- metrics, relative to the font size
    float Advance(Font font, char32_t letter);
    float Ascent() const { return ascent; }   // above the baseline
    float Descent() const { return descent; } // below the baseline, positive

    // --- glyphs; the references are valid until the atlas is cleared
    // `edge`: width of an outline in pixels.
    const Glyph& Letter(Font font, char32_t letter, int pixels, int edge = 0);
    const Glyph& IconGlyph(const IconShape& icon, int layer, int pixels);

    const IconShape* FindIcon(std::string_view name) const; // null if there is no such icon
    std::vector<std::string_view> IconNames() const;
    std::vector<uint8_t> DrawIcon(const IconShape& icon, int layer, int pixels) const; // returns each pixel's coverage

    // Increases when the full atlas has been cleared, which makes all copies of glyphs invalid.
    int Generation() const { return generation; }
    void ClearWhenFull();

    std::span<const uint8_t> Texels() const { return texels; }
    bool TakeChangedRows(int& first, int& last); // since the last call; false if nothing changed
    void SendAgain() { changedFirst = 0, changedLast = Size; }

private:
    Glyphs();
    struct Faces;
    struct Hash
    {
        size_t operator()(uint64_t key) const { return size_t(key * 0x9E3779B97F4A7C15ull >> 20); }
    };
    struct NamedIcon
    {
        std::string name;
        IconShape shape;
    };
    const Glyph& Keep(uint64_t key, int width, int height, int left, int top, const uint8_t* from, int pitch);
    void ReadIcons();
    void ReadIcons(std::string_view file, std::string_view text);

    std::unique_ptr<Faces> faces;
    float ascent = 0, descent = 0;
    std::vector<NamedIcon> icons; // sorted by name
    std::unordered_map<uint64_t, Glyph, Hash> glyphs;
    std::unordered_map<uint64_t, float, Hash> advances;
    std::vector<uint8_t> texels;
    int rowX = 1, rowY = 1, rowHeight = 0;
    int changedFirst = Size, changedLast = 0;
    int generation = 0;
    bool full = false;
};
