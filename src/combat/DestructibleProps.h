#pragma once
#include "combat/DamagerRootNode.h"

class Body;
class Joint;

// Something soft with health: rams do nothing to either side, weapons do.
class DamagerRootNodeSoftUndestracted : public DamagerRootNode // placed by nobody
{
public:
    float RamDamage() override { return 0; }

private:
    bool CheckCollisionAvaible(const Contact&) override { return false; }
};

// Bursts, once.
class DamagerRootPumpkin : public DamagerRootNode
{
public:
    Ref<Object> shadowObject; // optional
    Ref<Object> explos;       // the burst, hidden until then
    void DestroyThisObject(bool isExplosive) override;

private:
    void OnStarted() override;
    Routine PumpkinCrash();
    bool isWasDestr = false;
};

// A fence that hangs on joints, on this object. It falls when the last one has broken.
class DynamicFenceEvents : public Component
{
public:
    Ref<Body> fenceRigidbody;
    Ref<Object> shadowObject;    // optional
    std::string breakSoundEvent; // clip; empty: silent

private:
    void OnStarted() override;
    void JointBroke(Joint&);
    Routine AfterBreak();
    int jointsCount = 0;
};
