#pragma once
#include "ai/AI_Race.h"

// Follows the pupil, and then whatever he drops.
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

// Drives ahead of the pupil, within his reach.
class AI_TutorialRocket : public AI_Race
{
public:
    void Take(Driver& driver, Graph* roads, Vector3 goal);
    void CheckSituation() override {} // its road has an end
    // How many checkpoints b is ahead of a.
    static int CompareDrivers(const Driver& a, const Driver& b);

private:
    void OnStarted() override;
    void OnFrame() override;
    Ref<Driver> player; // the pupil
};
