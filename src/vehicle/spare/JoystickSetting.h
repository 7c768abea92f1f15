#pragma once
#include "engine/core/Component.h"

class Button;

// Binds a button of the gamepad to something: the next one pressed is remembered under its name.
class JoystickSetting : public Component
{
public:
    std::vector<Ref<Button>> allButtonDetected;     // of the settings; none can be tapped meanwhile
    void SetKeyCode(const std::string& preference); // "joustickPause"

private:
    void OnFrame() override;
    void OnDisabled() override { Stop(); }
    void Stop();
    std::string buttonKey; // preference that waits for its button
};
