#include "vehicle/CarLifeDeathCollider.h"

#include "engine/physics/Collider.h"
#include "vehicle/CarScript.h"

void CarLifeDeathCollider::SetCar(CarScript& car)
{
    LogInfo("Set Car ", car.Owner().Name());
    StopListening();
    targetCar = car;
    Listen();
}

void CarLifeDeathCollider::OnEnabled()
{
    if (targetCar)
        Listen();
}

void CarLifeDeathCollider::OnDisabled()
{
    StopListening();
}

void CarLifeDeathCollider::Listen()
{
    targetCar->onRespawn.Add(this, [this](CarScript&) { Apply(true); });
    targetCar->onDeath.Add(this, [this](CarScript&) { Apply(false); });
    Apply(!targetCar->isDestroyed);
}

void CarLifeDeathCollider::StopListening()
{
    if (!targetCar)
        return;
    targetCar->onRespawn.RemoveAll(this);
    targetCar->onDeath.RemoveAll(this);
}

void CarLifeDeathCollider::Apply(bool alive)
{
    onLive->SetOn(alive);
    onDeath->SetOn(!alive);
}

DESCRIBE(CarLifeDeathCollider, Component, onLive, onDeath);
