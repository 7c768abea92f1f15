#include "CameraEffects.h"
#include "Camera.h"

void ColorMask::OnStarted()
{
    if (camera)
        camera->SetOn(false);
}

DESCRIBE(ColorGrading, Component, picture, blend, over, overBlend, SetBlend);
DESCRIBE(ColorMask, Component, camera, layers);
DESCRIBE(ScreenBlur, Component, blend, SetBlend);
DESCRIBE(DarkEdge, Component, power);
DESCRIBE(FloorShine, Component, power);
