#pragma once
// The position from which the player hears the world. If there are several, the one that was enabled last is used.
#include "engine/core/Component.h"

class AudioListener : public Component
{
private:
    void OnEnabled() override;
    void OnLateFrame() override;
};
