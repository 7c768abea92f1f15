#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

// Places its object on the screen of the camera "CameraGUI". Loads the garage if there is no such camera. Not used in
// any scene.
class SetPos2D : public Component
{
    void OnStarted() override;
    Vector2 posOnScreen{0, 0}; // relative to the screen size, from the lower left corner
    bool enableGUIscale = true, isTabletopScaleApply = false;
};
