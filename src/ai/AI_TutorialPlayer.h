#pragma once
#include "ai/AI_Race.h"

// The autopilot for the player's car and for other cars in lessons. It drives along the road without end and never
// brakes for bends.
class AI_TutorialPlayer : public AI_Race
{
public:
    void Take(Driver& driver, Graph* roads); // sets whose car it drives, and where
    void CheckSituation() override { CheckWayEnd(); }
    float CalculateSpeedOnTurn(float speed, Vector3, Vector3, Vector3) override { return speed; }

private:
    void OnEnabled() override;
    void OnFrame() override;
};
