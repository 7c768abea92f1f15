#include "combat/DestructibleProps.h"

#include "combat/DamagerAddNode.h"
#include "engine/drawing/Particles.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Joint.h"
#include "engine/sound/AudioSource.h"

void DamagerRootPumpkin::OnStarted()
{
    DamagerRootNode::OnStarted();
    Owner().SetParent(nullptr);
}

void DamagerRootPumpkin::DestroyThisObject(bool)
{
    if (shadowObject)
        shadowObject->SetActive(false);
    explos->SetActive(true);
    explos->SetRotation(NoTurn);
    if (Particles* own = Owner().Get<Particles>())
        own->PlayTree();
    if (Body* body = Owner().Get<Body>())
        body->SetFrozen(Body::All);
    if (!nodes.empty() && nodes[0])
        nodes[0]->Owner().SetActive(false);
}

void DynamicFenceEvents::OnStarted()
{
    for (Joint* joint : Owner().GetAll<Joint>())
    {
        ++jointsCount;
        joint->onBroken.Add(this, &DynamicFenceEvents::JointBroke);
    }
}

void DynamicFenceEvents::JointBroke(Joint&)
{
    if (--jointsCount > 0)
        return;
    fenceRigidbody->SetFrozen(0);
    if (AudioSource* sound = fenceRigidbody->Owner().Get<AudioSource>(); sound && !breakSoundEvent.empty())
        sound->PlayOnce(breakSoundEvent);
    if (shadowObject)
        shadowObject->SetActive(false);
    StartRoutine(AfterBreak());
}

Routine DynamicFenceEvents::AfterBreak()
{
    co_yield Seconds(5);
    if (!fenceRigidbody || LengthSquared(fenceRigidbody->Velocity()) > 1)
        co_return;
    if (Collider* collider = fenceRigidbody->Owner().Get<Collider>())
        collider->SetOn(false);
    fenceRigidbody->SetKinematic(true);
}

DESCRIBE(DamagerRootPumpkin, DamagerRootNode, shadowObject, explos);
DESCRIBE(DynamicFenceEvents, Component, fenceRigidbody, shadowObject, breakSoundEvent);
