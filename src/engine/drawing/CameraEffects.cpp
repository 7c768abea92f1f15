#include "CameraEffects.h"
#include "Camera.h"

void ColorMask::OnStarted()
{
    if (camera)
        camera->SetOn(false);
}

DESCRIBE(ColorGrading, Component, picture, blend, over, overBlend);
DESCRIBE(ColorMask, Component, camera, layers);
DESCRIBE(ScreenBlur, Component, blend);
DESCRIBE(DarkEdge, Component, power);
DESCRIBE(FloorShine, Component, power);
