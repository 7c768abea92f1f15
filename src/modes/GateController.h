#pragma once
#include "engine/core/Component.h"

// The gate at the end of a road: it opens for the first racer, whose round ends behind it.
class GateController : public Component
{
public:
    std::vector<Ref<Object>> leaves;        // turn about their own place, the second one to the other side
    float openAngle = 100;                  // degrees
    float openTime = 1.2f;                  // seconds
    Ref<Object> particleWall, particleRoad; // switched on as it opens

    void Play();
    void ShakeCamera(); // a second later the round is over

private:
    void OnTriggerEntered(const Trigger& entry) override;
    Routine Open();
    Routine EndRound();
    bool isOpen = false;
};
