#pragma once
#include "ai/AI_Race.h"

// Follows the player, and then the mine that the player drops.
class AI_TutorialMine : public AI_Race
{
public:
    void SetTargetPosition(const Object& t) { _target = t; }
    void CheckSituation() override {}

private:
    void OnStarted() override;
    void OnFrame() override;
    Ref<const Object> _target;
};

// Drives ahead of the player, within reach.
class AI_TutorialRocket : public AI_Race
{
public:
    void Take(Driver& driver, Graph* roads, Vector3 goal);
    void CheckSituation() override {} // drives to the end of its road and plans nothing else
    // Returns how many checkpoints b is ahead of a.
    static int CompareDrivers(const Driver& a, const Driver& b);

private:
    void OnStarted() override;
    void OnFrame() override;
    Ref<Driver> player;
};
