#pragma once
#include "combat/DamagerRootNode.h"

class Body;
class Joint;

// Bursts when destroyed and never respawns.
class DamagerRootPumpkin : public DamagerRootNode
{
public:
    Ref<Object> shadowObject; // optional
    Ref<Object> explos;       // effect, inactive until the pumpkin bursts
    void DestroyThisObject(bool isExplosive) override;

private:
    void OnStarted() override;
};

// Fence held by the joints of this object. It falls when the last joint breaks.
class DynamicFenceEvents : public Component
{
public:
    Ref<Body> fenceRigidbody;
    Ref<Object> shadowObject;    // optional
    std::string breakSoundEvent; // clip name, empty for no sound

private:
    void OnStarted() override;
    void JointBroke(Joint&);
    Routine AfterBreak();
    int jointsCount = 0;
};
