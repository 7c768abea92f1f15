#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

// The inside of a goal. A ball that enters it is a goal against the defending team.
class FootballGate : public Component
{
public:
    int teamIndex = 1;
    void GOAL() const;
    void PushAll() const; // throws nearby cars away, usually back into the field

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
