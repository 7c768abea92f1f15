#include "spare/BlurController.h"

#include "engine/core/Clock.h"
#include "engine/drawing/CameraEffects.h"
#include "engine/maths/Maths.h"
#include "garage/CameraShopRotator.h"
#include "garage/DromvexShopController.h"

using Boxhold::DromvexShopController;

void BlurController::OnEnabled()
{
    if (!_blur)
        _blur = Owner().Get<ScreenBlur>();
    DromvexShopController::onSelectObject.Add(this, &BlurController::OnSelect);
    DromvexShopController::onEnterRoot.Add(this, &BlurController::OnRoot);
    CameraShopRotator::onDrag.Add(this, &BlurController::OnDrag);
}

void BlurController::OnDisabled()
{
    DromvexShopController::onSelectObject.RemoveAll(this);
    DromvexShopController::onEnterRoot.RemoveAll(this);
    CameraShopRotator::onDrag.RemoveAll(this);
}

void BlurController::OnSelect(const ShopItemObj*)
{
    isOnSelectBoor = true;
    UpdateAnim();
}

void BlurController::OnRoot()
{
    isOnSelectBoor = false;
    UpdateAnim();
}

void BlurController::OnDrag(bool drags)
{
    isOnDragBoor = drags;
    UpdateAnim();
}

void BlurController::UpdateAnim()
{
    anim.Stop();
    anim = StartRoutine(AnimTo(isOnSelectBoor && !isOnDragBoor ? 1.f : 0.f));
}

Routine BlurController::AnimTo(float target)
{
    if (target > 0)
        _blur->SetOn(true);
    const float start = _blur->blend;
    for (float elapsed = 0; elapsed < animationTime;)
    {
        co_yield NextFrame();
        elapsed += Clock::FrameTime();
        _blur->blend = Lerp(start, target, elapsed / animationTime);
    }
    if (target <= 0)
        _blur->SetOn(false);
}

DESCRIBE(BlurController, Component, animationTime);
