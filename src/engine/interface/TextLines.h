#pragma once
// Turns a text into placed letters: reads its tags, fits it into a box, breaks it into lines.
//     Costs <color=#FFC83D>1 200 <sprite=1></color>, you have <b>12 450</b>
// <b>, <color=name or #rrggbb>, <size=units>, <sprite=number or icon>, <key>: letters that the
// player's keyboard has where an American one has these. Unknown tags are printed as they are.
#include "engine/interface/Anchor.h"
#include "engine/interface/Glyphs.h"
#include <string>
#include <string_view>
#include <vector>

struct TextForm // lengths in pixels
{
    float size = 32;
    bool bold = false;
    bool paragraph = false; // long text: wraps first, with wider lines; others shrink first
    bool tags = true;       // false: nothing is read into it. For what players type
    Anchor align = Anchor::Left;
    Color color;
    Color strong{0, 0, 0, 0}; // of what stands between <b> and </b>; clear: the same
    Color second{0, 0, 0, 0}; // of icons in it, together with `color`; clear: their own colours
    int edge = 0;             // a dark rim, for texts over the scene
    float unit = 1;           // pixels a reference unit, for <size=>
    bool operator==(const TextForm&) const = default;
};

struct TextLines
{
    static constexpr float Smallest = 0.75f; // of the wanted size; a text that is still too long wraps, then overflows

    struct Letter // from the lower left corner of the box
    {
        Glyph glyph;
        int16_t x = 0, y = 0;
        Color color;
    };
    std::vector<Letter> letters;
    Vector2 size{0, 0}; // of the block of text
    int lines = 0;
    int pixels = 0;   // the font size that fitted
    bool fits = true; // inside its box
    int generation = -1;

    // A box without width or height has no limit there.
    void LayOut(std::string_view text, const TextForm& form, Vector2 box);
};

Vector2 MeasureText(std::string_view text, const TextForm& form, float width = 0); // unshrunk; 0: without wrapping

// For what players type: letters that the font doesn't have would be there unseen.
std::string WithoutMissingLetters(std::string_view typed);

// For a name inside a longer text: what looks like a tag in it stays text.
std::string WithoutTags(std::string_view name);
