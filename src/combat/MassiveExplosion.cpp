#include "combat/MassiveExplosion.h"

#include "app/Constants.h"
#include "combat/DamagerRootNode.h"
#include "combat/InvulCar.h"
#include "combat/ObjectCache.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contact.h"
#include "engine/physics/Physics.h"
#include "round/Driver.h"
#include "round/Participants.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"

void MassiveExplosion::InitThis()
{
    if (myCollider)
        return;
    myCollider = Owner().Get<Collider>();
    myCollider->SetOn(false);
}

void MassiveExplosion::Explose(bool withEffect)
{
    InitThis();
    SetOn(true);
    Owner().SetActive(true);
    Owner().SetLayer(Constants::LayerExplosions);
    whiteSet.clear();
    if (withEffect)
        ObjectCache::Explosion(Owner().Position());
    myCollider->SetOn(true);
    CreateCrator(craterObject.Get(), Owner().Position());
    StartRoutine(DelayDisable());
}

Routine MassiveExplosion::DelayDisable()
{
    co_yield Seconds(explosionLifeTime);
    myCollider->SetOn(false);
}

void MassiveExplosion::CreateCrator(Object* crater, Vector3 below)
{
    constexpr float reach = 3;
    RayHit ground;
    if (!crater || !Physics::Ray(below, -Up, reach, LayersOf(Constants::LayerTerrain), ground))
        return;
    crater->SetParent(nullptr);
    crater->SetPose(ground.position, NoTurn);
    crater->SetActive(true);
}

void MassiveExplosion::OnTriggerEntered(const Trigger& entry)
{
    Body* const body = entry.body;
    if (!body || std::ranges::find(whiteSet, Ref(body)) != whiteSet.end())
        return;
    whiteSet.emplace_back(body);
    const CarScript* const car = body->Owner().Get<CarScript>();
    if (body->IsKinematic() || (car && car->invul && car->invul->isOnInvul))
        return;
    body->Add(Normalized(body->Owner().Position() - Owner().Position()) * velocityPower, Push::Velocity);
    Hurt(*body);
}

void MassiveExplosion::Hurt(Body& body) const
{
    DamagerRootNode* const model = body.Owner().Get<DamagerRootNode>();
    if (!model)
        return;
    Driver* const driver = model->car() ? model->car()->GetDriver() : nullptr;
    int blamed = owner;
    // Falling treasures have no owner: the driver who is hit gets the blame, and other objects take no damage.
    if (damageType == DamageType::meteorit)
    {
        if (!driver)
            return;
        blamed = driver->index;
    }
    const Driver* const attacker = Participants::At(blamed);
    if (Damage::IsAppliedHere(attacker ? attacker->currentCar.Get() : nullptr))
        Damage::SendDamage(damage, blamed, *model, damageType);
    if (driver && driver->IsHero())
        RoundView::Now().HeatTrailer();
}

DESCRIBE(MassiveExplosion, Component, damage, velocityPower, craterObject, damageType);
