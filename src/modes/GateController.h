#pragma once
#include "engine/core/Component.h"

class AnimationPlayer;

// The gate at the end of a road. It opens for the leading car, and the round ends behind it.
class GateController : public Component
{
public:
    Ref<AnimationPlayer> anim, shakeAnim;   // opening and shaking; both may be null
    Ref<Object> particleWall, particleRoad; // activated when the gate opens

    void Play();
    void ShakeCamera(); // also ends the round one second later

private:
    void OnTriggerEntered(const Trigger& entry) override;
    Routine EndRound();
    bool isOpen = false;
};
