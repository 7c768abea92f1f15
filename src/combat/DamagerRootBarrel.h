#pragma once
#include "combat/DamagerRootNode.h"

class MassiveExplosion;

// A barrel burns for a moment before it bursts. Who set it off is credited with what it does, also with the barrels
// beside it.
class DamagerRootBarrel : public DamagerRootNode
{
public:
    Ref<Object> fire, shadowObject; // the shadow is optional
    Ref<MassiveExplosion> explos;

    void SetOwner(int owner); // whose doing its blast is
    void DestroyThisObject(bool isExplosive) override;
    void StartFireFromNetwork(float timeShift, int newOwner); // seconds that the others are ahead, 0 or less
    Routine RebornBarrel();                                   // whole again

private:
    void OnStarted() override;
    void FlyAside(const CarScript& rammer);
    void Burn(float timeShift);
    Routine BarrelTimer(float seconds);
    void BoomAction();
    RoutineHandle barrelRout;
    double litAt = 0; // game time
};

// Places a barrel of the round's kind.
class SpawnBarrel : public Component
{
public:
    int _networkSyncIndex = 0; // the same on all devices, and not 0

private:
    void OnStarted() override;
};
