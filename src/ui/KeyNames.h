#pragma once
#include "engine/core/Component.h"
#include <string_view>

class Text;

// Returns the key or gamepad button for a button on the screen, for the device in use. Must match PlayerInputKeyboard,
// PlayerInputJoystick and KeyMenu. Empty for touch, for buttons without a key, and for all menu buttons while the mouse
// is in use.
std::string_view KeyNameOf(const Object& button);

// Attached to a button: shows the name of its key on a plate.
class KeyName : public Component
{
    void OnEnabled() override { OnFrame(); } // otherwise an empty plate would flash in the first frame
    void OnFrame() override;
    Ref<Text> plate;
};
