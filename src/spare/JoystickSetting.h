#pragma once
#include "engine/core/Component.h"

class Button;

// Assigns a gamepad button: the next button pressed is stored under the given preference.
class JoystickSetting : public Component
{
public:
    std::vector<Ref<Button>> allButtonDetected;     // buttons of the settings, disabled while waiting for input
    void SetKeyCode(const std::string& preference); // for example "joustickPause"

private:
    void OnFrame() override;
    void OnDisabled() override { Stop(); }
    void Stop();
    std::string buttonKey; // preference to assign, empty if not waiting
};
