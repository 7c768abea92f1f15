#pragma once
// Lays out a text: reads its tags, fits it into a box, and breaks it into lines.
//     Costs <color=#FFC83D>1 200 <sprite=1></color>, you have <b>12 450</b>
// The tags are <b>, <color=name, #rrggbb or #rrggbbaa>, <size=units>, <sprite=number or icon> and <key>. A <key>
// contains letter keys of an American keyboard, which are shown as they are labeled on the player's. Unknown tags are
// printed.
#include "engine/interface/Anchor.h"
#include "engine/interface/Glyphs.h"
#include <string>
#include <string_view>
#include <vector>

struct TextForm // lengths in pixels
{
    float size = 32;
    bool bold = false;
    bool paragraph = false; // for long text: wraps before it shrinks, with more space between lines
    bool tags = true;       // false: shows tags as plain text, for text that players typed
    Anchor align = Anchor::Left;
    Color color;
    Color strong{0, 0, 0, 0}; // color of <b>; transparent: the same as `color`
    Color second{0, 0, 0, 0}; // second tone of icons, with `color` as the first; transparent: their own colors
    int edge = 0;             // width of a dark outline, for text in front of the scene
    float unit = 1;           // pixels per reference unit, for <size=>
    bool operator==(const TextForm&) const = default;
};

struct TextLines
{
    // Smallest font size, as a fraction of the wanted size. Texts that are still too long wrap, then overflow. Only
    // texts with a word that is wider than the box shrink further.
    static constexpr float Smallest = 0.75f;

    struct Letter // relative to the lower left corner of the box
    {
        Glyph glyph;
        int16_t x = 0, y = 0;
        Color color;
    };
    std::vector<Letter> letters;
    Vector2 size{0, 0}; // of the whole text
    int lines = 0;
    int pixels = 0;      // font size after shrinking
    bool fits = true;    // into the box, without shrinking below `Smallest`
    int generation = -1; // Glyphs::Generation() of the letters

    // A box with a width or height of 0 has no limit in that direction.
    void LayOut(std::string_view text, const TextForm& form, Vector2 box);
};

Vector2 MeasureText(std::string_view text, const TextForm& form, float width = 0); // without shrinking; 0: no wrapping

// For text that players type: removes characters that the font doesn't have, which would be invisible.
std::string WithoutMissingLetters(std::string_view typed);

// For a name inside a longer text: makes sure that nothing in it is read as a tag.
std::string WithoutTags(std::string_view name);
