#include "spare/JoystickSetting.h"

#include "engine/input/Input.h"
#include "engine/interface/Widgets.h"
#include "engine/storage/Preferences.h"

void JoystickSetting::SetKeyCode(const std::string& preference)
{
    buttonKey = preference;
    for (const Ref<Button>& button : allButtonDetected)
        button->interactable = false;
}

void JoystickSetting::OnFrame()
{
    constexpr int buttons = 20;
    for (int number = 0; number < buttons && !buttonKey.empty(); ++number)
        if (Input::IsHeld(Input::PadButton(number)))
        {
            Preferences::SetText(buttonKey, Join("joystick button ", number));
            Stop();
        }
}

void JoystickSetting::Stop()
{
    buttonKey.clear();
    for (const Ref<Button>& button : allButtonDetected)
        if (button)
            button->interactable = true;
}

DESCRIBE(JoystickSetting, Component, allButtonDetected, SetKeyCode);
