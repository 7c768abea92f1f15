#pragma once
#include "engine/core/Component.h"
#include <string_view>

class Text;

// What a button of the screen is called on the keyboard or the gamepad in the player's hands, as PlayerInputKeyboard,
// PlayerInputJoystick and KeyMenu read it. Empty for fingers, and where there is nothing to tell.
std::string_view KeyNameOf(const Object& button);

class KeyName : public Component // on a button: its plate tells it
{
    void OnEnabled() override { OnFrame(); } // an empty plate would flash before the first frame's turn
    void OnFrame() override;
    Ref<Text> plate;
};
