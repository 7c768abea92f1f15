#pragma once
#include "ai/AI_Race.h"

// Takes over the player's car for a while: in lessons, before and after a delivery, and during a pause. It also drives
// other cars in lessons. It never stops at the end of its route and doesn't brake for bends.
class AI_TutorialPlayer : public AI_Race
{
public:
    void Take(Driver& driver, Graph* roads); // sets whose car it drives on which roads; null: the level's roads
    void CheckSituation() override { CheckWayEnd(); }
    float CalculateSpeedOnTurn(float speed, Vector3, Vector3, Vector3) override { return speed; }

private:
    void OnEnabled() override;
    void OnFrame() override;
};
