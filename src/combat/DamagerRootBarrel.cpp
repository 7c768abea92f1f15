#include "combat/DamagerRootBarrel.h"

#include "app/Constants.h"
#include "combat/DamagerAddNode.h"
#include "combat/MassiveExplosion.h"
#include "engine/core/Clock.h"
#include "engine/core/Templates.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "profile/StatSystem.h"
#include "round/Driver.h"
#include "round/OnlineRound.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"

static constexpr float BarrelHealth = 3;

void DamagerRootBarrel::OnStarted()
{
    DamagerRootNode::OnStarted();
    SetMaxHP(BarrelHealth);
    _hp = BarrelHealth;
}

void DamagerRootBarrel::SetOwner(int owner)
{
    explos->owner = owner;
}

void DamagerRootBarrel::DestroyThisObject(bool)
{
    SetOwner(lastDamageCar);
    if (OnlineRound* online = OnlineRound::Now())
        online->SendNonCarMessageIfCan(Owner(), "barrelFire");
    if (lastDamageType == DamageType::car)
        for (const auto& driver : RoundView::Now().Drivers())
            if (driver->index == lastDamageCar && driver->currentCar)
                FlyAside(*driver->currentCar);
    Burn(0);
}

// Throws the barrel aside. Otherwise it would stay on the car's bumper until it explodes.
void DamagerRootBarrel::FlyAside(const CarScript& rammer)
{
    constexpr float aside = 7, up = 6, inherited = 0.2f; // m/s, m/s, fraction of the car's velocity
    Body* const body = Owner().Get<Body>();
    if (!body)
        return;
    const Object& car = rammer.Owner();
    for (Collider* own : Owner().GetAllBelow<Collider>())
        for (Collider* other : car.GetAllBelow<Collider>())
            own->Ignore(*other);
    const float side = car.ToLocal(Owner().Position()).x < 0 ? -aside : aside;
    body->SetVelocity(rammer.cachedRigidBody()->Velocity() * inherited + car.Right() * side + Up * up);
}

// If two cars hit the barrel at the same time, the earlier ignition counts on all devices.
void DamagerRootBarrel::StartFireFromNetwork(float timeShift, int newOwner)
{
    if (IsDead() && Clock::Now() + double(timeShift) >= litAt)
        return;
    _hp = 0; // marks the barrel as dead, so that further damage doesn't restart its fire
    SetOwner(newOwner);
    Burn(timeShift);
}

void DamagerRootBarrel::Burn(float timeShift)
{
    litAt = Clock::Now() + double(timeShift);
    barrelRout.Stop();
    barrelRout = StartRoutine(BarrelTimer(Constants::instance().barrelFireTime + timeShift));
}

Routine DamagerRootBarrel::BarrelTimer(float seconds)
{
    fire->SetActive(true);
    co_yield Seconds(seconds);
    if (explos->owner >= 0) // a barrel without an owner keeps burning and never explodes
        BoomAction();
}

void DamagerRootBarrel::BoomAction()
{
    if (shadowObject)
        shadowObject->SetActive(false);
    fire->SetActive(false);
    if (Body* body = Owner().Get<Body>())
        body->SetFrozen(Body::All);
    explos->Explose(true);
    if (!nodes.empty() && nodes[0])
        nodes[0]->Owner().SetActive(false);
    if (RoundView::Now().IsLastDamagerMe(explos->owner))
        StatSystem::AddValue(1, StatisticKeys::BrokenBarrels);
}

void DamagerRootBarrel::RebornBarrel()
{
    DamagerRootNode::Reborn();
    fire->SetActive(false);
    if (shadowObject)
        shadowObject->SetActive(true);
    if (Body* body = Owner().Get<Body>())
    {
        body->SetFrozen(0);
        body->SetVelocity(Vector3(0));
        body->SetAngularVelocity(Vector3(0));
    }
}

void SpawnBarrel::OnStarted()
{
    Object& barrel = Copy(RoundView::Now().Barrel(), Owner().Position(), Owner().Rotation(), Owner().Parent());
    if (OnlineRound* online = OnlineRound::Now())
        online->SetNetworkSyncIndex(barrel, _networkSyncIndex);
    if (const Body* body = barrel.Get<Body>())
        Physics::PutToSleep(*body);
}

DESCRIBE(DamagerRootBarrel, DamagerRootNode, fire, shadowObject, explos);
DESCRIBE(SpawnBarrel, Component, _networkSyncIndex);
