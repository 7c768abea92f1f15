#pragma once
#include "engine/core/Component.h"

class ScreenBlur;
class ShopItemObj;

// Blurs the 3D view from the selection of an item until the player returns to the garage's main screen, but not while
// the player rotates the view. Place it on the object with the camera's ScreenBlur.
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
