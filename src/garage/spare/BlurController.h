#pragma once
#include "engine/core/Component.h"

class ScreenBlur;
class ShopItemObj;

// Blurs the hall behind whatever the player looks at away from the garage's first screen; clear while a finger turns
// the view. Beside the camera's ScreenBlur.
class BlurController : public Component
{
public:
    float animationTime = 0.5f; // seconds
    void OnSelect(const ShopItemObj* item);
    void OnRoot();
    void OnDrag(bool drags);

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void UpdateAnim();
    Routine AnimTo(float target);
    Ref<ScreenBlur> _blur;
    bool isOnDragBoor = false, isOnSelectBoor = false;
    RoutineHandle anim;
};
