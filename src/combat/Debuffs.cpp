#include "combat/Debuffs.h"

#include "app/Constants.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "vehicle/CarScript.h"

// Only looks at older effects: if two of the same type start in the same frame, one of them must stay.
void TimedDebuff::OnStarted()
{
    CarScript* const victim = Owner().Get<CarScript>();
    for (const Component* other : Owner().Components())
    {
        if (other == this)
            break;
        if (&other->Kind() == &Kind() && !other->IsGone())
            return Owner().Destroy(*this);
    }
    if (!victim || victim->isDestroyed)
        return Owner().Destroy(*this);
    car = victim;
    Begin();
    StartRoutine(Work());
}

Routine TimedDebuff::Work()
{
    co_yield Seconds(time);
    Owner().Destroy(*this);
}

void TimedDebuff::OnDestroyed()
{
    if (car && !car->isDestroyed)
        End();
}

void SlowPuddleDebuffScript::Begin()
{
    carRB = car->cachedRigidBody();
    wasDrag = carRB->drag;
    carRB->drag = Constants::instance().SlowDebuffPower;
    LogInfo("Slow");
}

void SlowPuddleDebuffScript::OnDestroyed()
{
    LogInfo("End Oil");
    TimedDebuff::OnDestroyed();
}

void SlowPuddleDebuffScript::End()
{
    // If the drag differs, water or a respawn has set it in the meantime.
    if (carRB->drag == Constants::instance().SlowDebuffPower)
        carRB->drag = wasDrag;
}

void OilPuddleDebuffScript::Begin()
{
    constexpr float spin = 2.2f; // rad/s
    car->cachedRigidBody()->AddTurn(Up * (Dice::Chance(0.5f) ? spin : -spin), Push::Velocity);
}

void OilPuddleDebuffScript::OnFrame()
{
    if (car && car->relativeSpeed() > Constants::instance().driftExitVelocity)
        car->SetDrift(true);
}

void OilPuddleDebuffScript::End()
{
    car->ForceStopDrift();
}

DESCRIBE(TimedDebuff, Component, time);
DESCRIBE(SlowPuddleDebuffScript, TimedDebuff);
DESCRIBE(OilPuddleDebuffScript, TimedDebuff);
