#pragma once
#include "engine/core/Component.h"

class AnimationPlayer;

// Trigger at the end of the delivery road: ends the round a second after the leading car has reached it.
class GateController : public Component
{
public:
    Ref<AnimationPlayer> anim, shakeAnim;   // opening and shaking of a gate; not set in any scene
    Ref<Object> particleWall, particleRoad; // activated when the gate opens; not set in any scene

    void Play();
    void ShakeCamera(); // also ends the round one second later

private:
    void OnTriggerEntered(const Trigger& entry) override;
    Routine EndRound();
    bool isOpen = false;
};
