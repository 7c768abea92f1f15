#include "hud/KeyNames.h"

#include "engine/core/Object.h"
#include "engine/input/Input.h"

std::string_view KeyNameOf(const Object& button)
{
    struct Names
    {
        std::string_view button, key, pad;
    };
    // clang-format off
    constexpr Names drives[] = {
        {"ButtonRocket", "1", "Y"},
        {"ButtonMine", "2", "X"},
        {"ButtonNitro", "3", "B"},
        {"Brake", "<sprite=down>", "LT"},
        {"Left", "", "LS"}, // its arrow looks like the one on the key
        {"Right", "", "LS"},
        {"Wheel", "", "LS"},
        {"Stick", "", "LS"},
    };
    // clang-format on
    const Device device = Input::LastUsed();
    if (device == Device::Fingers)
        return "";
    for (const Names& names : drives)
        if (names.button == button.Name())
            return device == Device::Gamepad ? names.pad : names.key;
    return device == Device::Gamepad ? "A" : ""; // in menus, whoever has a keyboard has a mouse, too
}
