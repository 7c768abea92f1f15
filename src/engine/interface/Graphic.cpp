#include "engine/interface/Graphic.h"

const Ink& InkOn(Ground ground)
{
    const auto ink = [](unsigned text, unsigned faint, unsigned first, unsigned second, unsigned warning = 0x8A1420,
                        bool own = false, bool bold = false)
    {
        return Ink{
            Color::Hex(text), Color::Hex(faint), Color::Hex(first), Color::Hex(second), Color::Hex(warning), own, bold};
    };
    static const Ink dark = ink(0xF4F6FB, 0xB3BED4, 0xF4F6FB, 0x8494B5, 0xFF7272, true);
    static const Ink orange = ink(0x1D1206, 0x1D1206, 0x1D1206, 0x8A4505);
    static const Ink cyan = ink(0x06222A, 0x06222A, 0x06222A, 0x157C92);
    static const Ink red = ink(0x2A0508, 0x2A0508, 0x2A0508, 0xA82730);
    static const Ink bright = ink(0x0E121B, 0x2A3247, 0x0E121B, 0x56607A);
    static const Ink quiet = ink(0xB3BED4, 0xB3BED4, 0xBAC3D6, 0x6F7D9C, 0xFF7272);
    static const Ink chosen = ink(0x1D1206, 0x1D1206, 0x1D1206, 0x8A4505, 0x8A1420, false, true);
    static const Ink off = ink(0x8790A3, 0x8790A3, 0x8790A3, 0x5C6578, 0x8790A3);
    switch (ground)
    {
    case Ground::Orange:
        return orange;
    case Ground::Cyan:
        return cyan;
    case Ground::Red:
        return red;
    case Ground::Bright:
        return bright;
    case Ground::Quiet:
        return quiet;
    case Ground::Chosen:
        return chosen;
    case Ground::Off:
        return off;
    default:
        return dark;
    }
}

DESCRIBE(Graphic, Component, touch, ground);
DESCRIBE(EmptyGraphic, Graphic);
