#include "combat/Debuffs.h"

#include "app/Constants.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "vehicle/CarScript.h"

// Of two that begin in the same frame, the older one stays.
void TimedDebuff::OnStarted()
{
    CarScript* const victim = Owner().Get<CarScript>();
    for (const Component* other : Owner().Components())
        if (other == this)
            break;
        else if (&other->Kind() == &Kind() && !other->IsGone())
            return Owner().Destroy(*this);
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
    if (carRB->drag == Constants::instance().SlowDebuffPower) // else it sinks by now, or has left the water
        carRB->drag = wasDrag;
}

void OilPuddleDebuffScript::Begin() // its tail breaks out, to either side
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
