#include "CameraEffects.h"
#include "engine/core/Files.h"
#include "Gl.h"
#include "Picture.h"

DESCRIBE(ColorGrading, Component, picture, blend, SetBlend);
DESCRIBE(ColorMask, Component, camera, layers);
DESCRIBE(ScreenBlur, Component, blend, SetBlend);
DESCRIBE(DarkEdge, Component, power);
