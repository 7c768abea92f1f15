#include "hud/ShownName.h"

std::string ShownName(std::string_view name)
{
    constexpr int most = 16; // letters
    std::string shown;
    int letters = 0;
    for (const char c : name)
    {
        const bool isNewLetter = (c & 0xC0) != 0x80; // the others belong to the one before
        if (isNewLetter && ++letters > most)
            return shown + "…";
        shown += static_cast<unsigned char>(c) < ' ' || c == 0x7F ? ' ' : c;
    }
    return shown;
}
