#pragma once
#include "engine/core/Component.h"

// Follows the object that it was created under without being its child: it doesn't turn with it, and outlives it.
class PursuitDelay : public Component
{
public:
    Ref<Object> target;
    Vector3 offset{0};         // from the target, metres
    bool rotatePursuit = true; // subclasses that turn: follow the target's heading

protected:
    void OnStarted() override;
    void OnLateFrame() override;
};
