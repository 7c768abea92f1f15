#include "combat/KillAllCollider.h"

#include "combat/DamagerRootNode.h"
#include "combat/Wrek.h"
#include "engine/physics/Contact.h"
#include "round/Driver.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarServices.h"
#include <limits>

static constexpr float WaterDelay = 1.5f; // seconds until a sinking car dies

void KillAllCollider::OnTriggerEntered(const Trigger& entry)
{
    CarScript* const car = RoundView::Now().GetPlayerCarByRigidbody(entry.body);
    DamagerRootNode* const health = car ? car->GetRootNode() : nullptr;
    if (!health)
        return;
    if (deepDeath)
    {
        if (Damage::IsAppliedHere(car))
        {
            health->DeepDeath(*car);
            car->InstantSelfKill(DamageType::deepDeath, true);
        }
    }
    else if (water)
    {
        health->waterDeath();
        car->DestroyWaterCar(WaterDelay);
    }
    else if (!(me == health) && car->GetDriver() && Damage::IsAppliedHere(car) && !CarServices::IsSparedByZones(*car))
        Damage::SendDamage(std::numeric_limits<float>::max(), car->GetDriver()->index, *health, DamageType::deepDeath);
    if (water && health->IsDead() && health->afterDeathObject)
        health->afterDeathObject->WaterDragStart();
}

DESCRIBE(KillAllCollider, Component, water, deepDeath, me);
