#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

// At a place of the screen, before the flat camera "CameraGUI". A screen without that leads into the garage.
class SetPos2D : public Component
{
    void OnStarted() override;
    Vector2 posOnScreen{0, 0}; // shares of the screen, from the lower left corner
    bool enableGUIscale = true, isTabletopScaleApply = false;
};
