#pragma once
#include "ai/AI_Race.h"

// The autopilot at the player's wheel. It drives while it is switched on, whatever the state of the round, and never
// slows down for bends.
class AI_TutorialPlayer : public AI_Race
{
public:
    void OnFrame() override;
    float CalculateSpeedOnTurn(float speed, Vector3, Vector3, Vector3) override { return speed; }

private:
    void OnEnabled() override;
};
