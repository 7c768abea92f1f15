#pragma once
// The world is heard from here. The one that was switched on last counts.
#include "engine/core/Component.h"

class AudioListener : public Component
{
private:
    void OnEnabled() override;
    void OnLateFrame() override;
};
