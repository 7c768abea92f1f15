#pragma once
// Letters and icons as small grey pictures in one atlas, each drawn once at the exact size in pixels it is shown in.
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

enum class Tone : uint8_t // an icon has two colours
{
    First,
    Second
};

struct Glyph // in pixels
{
    uint16_t x = 0, y = 0, width = 0, height = 0; // in the atlas, from its upper left corner
    int16_t left = 0, top = 0;                    // from the pen to its left edge; from the base line up to its top
};

struct IconLayer // layers lie over each other in this order
{
    using Outline = std::vector<Vector2>;
    Tone tone = Tone::First;
    std::vector<std::vector<Outline>> paths; // 48 x 48, y downward; each path filled even-odd, then added to the others
};

struct IconShape
{
    int number = 0; // its own, from 0
    std::vector<IconLayer> layers;
    Color first, second; // on dark ground; money and the like have their own
};

class Glyphs
{
public:
    static constexpr int Size = 2048; // of the atlas, a byte a texel
    static constexpr float IconSize = 48;

    static Glyphs& Instance();
    ~Glyphs();

    bool Has(char32_t letter) const; // false: an empty place is shown

    // --- measures, in parts of the font size
    float Advance(Font font, char32_t letter);
    float Ascent() const { return ascent; }   // above the base line, for placing a line in its box
    float Descent() const { return descent; } // below it, positive

    // --- pictures; the references hold until the atlas is cleared
    const Glyph& Letter(Font font, char32_t letter, int pixels,
                        int edge = 0); // edge: a rim of so many pixels around it
    const Glyph& IconGlyph(const IconShape& icon, int layer, int pixels);

    const IconShape* FindIcon(std::string_view name) const; // none: there is no such icon
    std::vector<std::string_view> IconNames() const;
    std::vector<uint8_t> DrawIcon(const IconShape& icon, int layer, int pixels) const; // how much it covers of each

    // Everything drawn so far is forgotten when the atlas is full. Whoever keeps glyphs compares this number.
    int Generation() const { return generation; }
    void ClearWhenFull();

    std::span<const uint8_t> Texels() const { return texels; }
    bool TakeChangedRows(int& first, int& last); // since the last call; false: nothing changed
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
