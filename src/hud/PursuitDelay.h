#pragma once
#include "engine/core/Component.h"

// Detaches from its parent when it starts, and follows that object from then on.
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
