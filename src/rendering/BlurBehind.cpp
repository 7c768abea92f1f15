#include "rendering/BlurBehind.h"

#include "app/Constants.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/maths/Maths.h"

void BlurBehind::OnEnabled()
{
    Camera* camera = Camera::First();
    if (!camera || Constants::instance().isLowWuality)
        return;
    blur = camera->Owner().Get<ScreenBlur>();
    if (!blur)
        blur = camera->Owner().Add<ScreenBlur>();
    if (endFrame == Clock::Frame())
        blur->blend = 1;
}

void BlurBehind::OnDisabled()
{
    const Ref<ScreenBlur> own = std::exchange(blur, nullptr);
    // Another window may still need the blur.
    const auto usesIt = [&](const BlurBehind* other) { return other->blur == own; };
    if (!own || std::ranges::any_of(World::FindAll<BlurBehind>(), usesIt))
        return;
    own->blend = 0;
    endFrame = Clock::Frame();
}

void BlurBehind::OnFrame()
{
    if (blur)
        blur->blend = MoveTowards(blur->blend, 1, Clock::UnscaledFrameTime() / FadeTime);
}

DESCRIBE(BlurBehind, Component);
