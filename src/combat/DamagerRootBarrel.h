#pragma once
#include "combat/DamagerRootNode.h"

class MassiveExplosion;

// Explosive barrel: burns for a moment, then explodes. The driver who ignited it gets the credit for all damage,
// including that of other barrels it sets off.
class DamagerRootBarrel : public DamagerRootNode
{
public:
    Ref<Object> fire, shadowObject; // shadowObject is optional
    Ref<MassiveExplosion> explos;

    void SetOwner(int owner); // participant who gets the credit for the explosion
    void DestroyThisObject(bool isExplosive) override;
    void StartFireFromNetwork(float timeShift, int newOwner); // timeShift: seconds, negative if the fire began earlier
    void RebornBarrel();

private:
    void OnStarted() override;
    void FlyAside(const CarScript& rammer);
    void Burn(float timeShift);
    Routine BarrelTimer(float seconds);
    void BoomAction();
    RoutineHandle barrelRout;
    double litAt = 0; // Clock::Now at the ignition
};

// Spawns a copy of RoundView::Barrel.
class SpawnBarrel : public Component
{
public:
    int _networkSyncIndex = 0; // set by the level, starting at 1; the same on all devices

private:
    void OnStarted() override;
};
