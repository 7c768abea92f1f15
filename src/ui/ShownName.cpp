#include "ui/ShownName.h"

#include "engine/interface/TextLines.h"

#include <algorithm>

// Returns false if there are only blanks and characters that the font lacks.
static bool IsSeen(std::string_view name)
{
    static TextLines text;
    text.LayOut(name, {.tags = false}, {0, 0});
    return std::ranges::any_of(text.letters, [](const TextLines::Letter& letter) { return letter.glyph.width > 0; });
}

std::string ShownName(std::string_view name)
{
    constexpr int maxLetters = 16;
    std::string shown, end;
    int letters = 0;
    for (const char c : name)
    {
        const bool isNewLetter = (c & 0xC0) != 0x80; // UTF-8: the other bytes continue the same character
        if (isNewLetter && ++letters > maxLetters)
        {
            end = "…";
            break;
        }
        shown += static_cast<unsigned char>(c) < ' ' || c == 0x7F ? ' ' : c;
    }
    return name.empty() || IsSeen(shown) ? shown + end : "Player";
}
