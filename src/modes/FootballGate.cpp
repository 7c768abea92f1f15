#include "modes/FootballGate.h"

#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "engine/sound/AudioSource.h"
#include "modes/FootBallItem.h"
#include "modes/FootBallMissionController.h"
#include "vehicle/CarScript.h"

void FootballGate::OnStarted()
{
    if (FootBallMissionController* match = FootBallMissionController::Instance())
        if (FootBallMissionController::FootballTeam* team = match->TeamByIndex(teamIndex))
            team->gate = this;
    if (!FootBallItem::instance)
        LogError("Need Ball in Game!");
}

void FootballGate::OnTriggerEntered(const Trigger& entry)
{
    const FootBallItem* const ball = FootBallItem::instance.Get();
    if (ball && RoundView::Now().IsPlay() && !ball->IsHidden() && entry.other == &ball->localCollider())
        GOAL();
}

void FootballGate::GOAL() const
{
    if (FootBallMissionController* match = FootBallMissionController::Instance())
        match->Goal(teamIndex, FootBallItem::instance->Scorer(teamIndex), /*isFromNet*/ false);
}

void FootballGate::PushAll() const
{
    constexpr float Reach = 3000, Out = 50, High = 10; // squared metres, m/s
    for (const auto& driver : RoundView::Now().Drivers())
        if (CarScript* car = driver->currentCar.Get())
            if (const Vector3 way = car->Owner().Position() - Owner().Position(); LengthSquared(way) < Reach)
                car->cachedRigidBody()->SetVelocity(Normalized(way) * Out + Up * High);
}

void TrashBallGoalSoundEffect::GoalSound()
{
    if (AudioSource* sound = instance ? instance->Owner().Get<AudioSource>() : nullptr)
        sound->Play();
}

DESCRIBE(FootballGate, Component, teamIndex);
DESCRIBE(TrashBallGoalSoundEffect, Component);
