#pragma once
#include "engine/core/Component.h"

class AnimationPlayer;

// The gate at the end of a road: it opens for the first racer, whose round ends behind it.
class GateController : public Component
{
public:
    Ref<AnimationPlayer> anim, shakeAnim;   // it opens, and what trembles with it; both may be missing
    Ref<Object> particleWall, particleRoad; // switched on as it opens

    void Play();
    void ShakeCamera(); // a second later the round is over

private:
    void OnTriggerEntered(const Trigger& entry) override;
    Routine EndRound();
    bool isOpen = false;
};
