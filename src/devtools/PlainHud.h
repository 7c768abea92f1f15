#pragma once
#include "engine/core/Component.h"

// The back key leads into the garage as long as rounds have no pause window.
class PlainHud : public Component
{
    void OnFrame() override;
};
