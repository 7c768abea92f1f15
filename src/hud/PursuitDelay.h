#pragma once
#include "engine/core/Component.h"

// Follows the object that is its parent at the start, but doesn't turn with it and isn't destroyed with it.
class PursuitDelay : public Component
{
public:
    Ref<Object> target;
    Vector3 offset{0};         // from the target, metres
    bool rotatePursuit = true; // map markers only: rotate with the target

protected:
    void OnStarted() override;
    void OnLateFrame() override;
};
