#include "rendering/BlurBehind.h"

#include "app/Constants.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/maths/Maths.h"

void BlurBehind::OnEnabled()
{
    ++shown;
    Camera* camera = Camera::First();
    if (!camera || Constants::instance().isLowWuality)
        return;
    blur = camera->Owner().Get<ScreenBlur>();
    if (!blur)
        blur = camera->Owner().Add<ScreenBlur>();
}

void BlurBehind::OnDisabled()
{
    if (--shown == 0 && blur)
        blur->blend = 0;
    blur = nullptr;
}

void BlurBehind::OnFrame()
{
    if (blur)
        blur->blend = MoveTowards(blur->blend, 1, Clock::UnscaledFrameTime() / FadeTime);
}

DESCRIBE(BlurBehind, Component);
