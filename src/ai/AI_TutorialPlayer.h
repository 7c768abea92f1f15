#pragma once
#include "ai/AI_Race.h"

// The autopilot at the player's wheel, and of the cars that lessons bring along. It goes on for ever, in the direction
// of the road, and never brakes for bends.
class AI_TutorialPlayer : public AI_Race
{
public:
    void Take(Driver& driver, Graph* roads); // for whom, and where
    void CheckSituation() override { CheckWayEnd(); }
    float CalculateSpeedOnTurn(float speed, Vector3, Vector3, Vector3) override { return speed; }

private:
    void OnEnabled() override;
    void OnFrame() override;
};
