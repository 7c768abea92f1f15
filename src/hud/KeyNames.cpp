#include "hud/KeyNames.h"

#include "engine/core/Object.h"
#include "engine/input/Input.h"
#include "engine/interface/Text.h"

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
        {"Brake", "<sprite=down> S", "LT"},
        {"Left", "A", "<sprite=stick>"}, // its arrow looks like the one on the other key
        {"Right", "D", "<sprite=stick>"},
        {"Wheel", "", "<sprite=stick>"},
        {"Stick", "", "<sprite=stick>"},
        {"Go", "<sprite=up>", "RT"}, // the gas sets off, too
    };
    // clang-format on
    const Device device = Input::LastUsed();
    if (device == Device::Fingers)
        return "";
    for (const Names& names : drives)
        if (names.button == button.Name())
            return device == Device::Gamepad ? names.pad : names.key;
    return device == Device::Gamepad ? "A" : device == Device::Keyboard ? "Enter" : "";
}

void KeyName::OnFrame()
{
    const std::string_view name = KeyNameOf(Owner());
    plate->Owner().SetActive(!name.empty());
    plate->SetText(name);
}

DESCRIBE(KeyName, Component, plate);
