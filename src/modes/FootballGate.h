#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

// The mouth of a goal. What comes in counts against the team that defends it.
class FootballGate : public Component
{
public:
    int teamIndex = 1;
    void GOAL() const;
    void PushAll() const; // throws the cars near it out into the field

private:
    void OnStarted() override;
    void OnTriggerEntered(const Trigger& entry) override;
};

class TrashBallGoalSoundEffect : public Component
{
public:
    static void GoalSound();

private:
    void OnCreated() override { instance = this; }
    static inline Ref<TrashBallGoalSoundEffect> instance;
};
