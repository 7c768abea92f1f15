#include "ui/KeyNames.h"

#include "engine/core/Object.h"
#include "engine/input/Input.h"
#include "engine/interface/Text.h"

// Some gamepads have symbols instead of letters.
static std::string_view OnPad(std::string_view letter)
{
    constexpr std::pair<std::string_view, std::string_view> signs[] = {
        {"Y", "<sprite=pad-triangle>"},
        {"X", "<sprite=pad-square>"},
        {"B", "<sprite=pad-circle>"},
        {"A", "<sprite=pad-cross>"},
        {"LT", "L2"},
        {"RT", "R2"},
    };
    if (Input::hasPadSigns)
        for (const auto& [name, sign] : signs)
            if (name == letter)
                return sign;
    return letter;
}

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
        {"Brake", "<sprite=down> <key>S</key>", "LT"},
        {"Left", "<key>A</key>", "<sprite=stick>"}, // not the arrow key, which looks like the button itself
        {"Right", "<key>D</key>", "<sprite=stick>"},
        {"Wheel", "", "<sprite=stick>"},
        {"Stick", "", "<sprite=stick>"},
        {"Go", "<sprite=up>", "RT"}, // the throttle also starts the round
    };
    // clang-format on
    const Device device = Input::LastUsed();
    if (device == Device::Fingers)
        return "";
    for (const Names& names : drives)
        if (names.button == button.Name())
            return device == Device::Gamepad ? OnPad(names.pad) : names.key;
    return device == Device::Gamepad ? OnPad("A") : device == Device::Keyboard ? "Enter" : "";
}

void KeyName::OnFrame()
{
    const std::string_view name = KeyNameOf(Owner());
    plate->Owner().SetActive(!name.empty());
    plate->SetText(name);
}

DESCRIBE(KeyName, Component, plate);
