#pragma once
#include "engine/core/Component.h"

// Follows the thing that it was made on, without hanging on it: it does not turn, and stays when that one goes.
class PursuitDelay : public Component
{
public:
    Ref<Object> target;
    Vector3 offset{0};         // metres from it
    bool rotatePursuit = true; // for those that turn with its heading

protected:
    void OnStarted() override;
    void OnLateFrame() override;
};
