#pragma once
#include "ai/AI_Race.h"

// Follows the pupil, and then whatever he drops.
class AI_TutorialMine : public AI_Race
{
public:
    void SetTargetPosition(const Object& t) { _target = t; }
    void CheckSituation() override {}

private:
    void OnFrame() override;
    Ref<const Object> _target;
};

// Drives ahead of the pupil, within his reach.
class AI_TutorialRocket : public AI_Race
{
public:
    void Take(Driver& driver, Graph* roads, Vector3 goal);
    void CheckSituation() override {} // its road has an end

private:
    void OnFrame() override;
};
