#include "combat/DamagerAddNode.h"

#include "app/Constants.h"
#include "combat/DamagerRootNodeBase.h"
#include "engine/core/Clock.h"
#include "engine/drawing/BuiltModel.h"
#include "engine/drawing/Model.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Joint.h"
#include "round/RoundView.h"
#include "vehicle/Bonet.h"

static constexpr float Settled = 0.1f;           // m/s
static constexpr float ArrivedSquared = 0.0002f; // m²

// --- attachment

void DamagerAddNode::InitNode()
{
    defaultPosition = Owner().LocalPosition();
    defaultRotation = Owner().LocalRotation();
    defaultParent = Owner().Parent();
    DamagerRootNodeBase* model = nullptr;
    for (const Object* above = Owner().Parent(); above && !model; above = above->Parent())
    {
        ++_deep;
        model = above->Get<DamagerRootNodeBase>();
    }
    if (!model)
        return Owner().Destroy(*this);
    AttachToRoot(model);
    const Vector3 outward = model->Owner().ToLocal(Owner().Position());
    rebornEffectVector = defaultParent->LocalRotation() * Normalized(outward);
    if (!isDetachible)
        return;
    trashClear = Owner().Add<TrashClear>();
    trashClear->SetOn(false);
    trashClear->isCar = isCar;
    trashClear->myNode = this;
}

DamagerRootNodeBase* DamagerAddNode::GetRoot() const
{
    return rootNode.Get();
}

void DamagerAddNode::AttachToRoot(DamagerRootNodeBase* model)
{
    if (!model)
        LogError(Owner().Name(), " cant find RootNode");
    if (!model || rootNode == model)
        return;
    rootNode = model;
    model->AddNode(*this);
    SwitchColliders(true);
}

void DamagerAddNode::SwitchColliders(bool isLive)
{
    if (Collider* off = isLive ? onDetachCollider.Get() : onLiveCollider.Get())
        off->SetOn(false);
    if (Collider* on = isLive ? onLiveCollider.Get() : onDetachCollider.Get())
        on->SetOn(true);
}

Body* DamagerAddNode::myRigidbody() const
{
    return Owner().Get<Body>();
}

// --- coming off

void DamagerAddNode::DetachThis(bool withImpulse)
{
    _isDestroyed = true;
    StopRoutines();
    if (isDetachible)
        FlyOff(withImpulse);
    SwitchColliders(false);
}

void DamagerAddNode::FlyOff(bool withImpulse)
{
    if (Owner().Parent())
        defaultParent = Owner().Parent();
    Owner().SetParent(nullptr);
    if (isCar)
        Owner().SetLayer(Constants::LayerTrashInMap); // the part still overlaps the car and would push the car away
    if (!onDetachCollider)
        MakeDetachCollider();
    if (!myRigidbody())
    {
        Body& body = Owner().Add<Body>();
        body.SetMass(mass);
        body.drag = 1;
        if (withImpulse)
        {
            const Vector3 chance{0.5f - Dice::Float(), 0.5f * Dice::Float(), 0.5f - Dice::Float()};
            const Vector3 push = rootNode->lastVeloVector * 2.f + chance * randomDirectionForce;
            body.Add(push, Push::Velocity);
            body.AddTurn(push * 1000.f);
        }
    }
    if (trashClear)
        trashClear->RunClear();
}

void DamagerAddNode::MakeDetachCollider()
{
    const Model* const look = Owner().GetBelow<Model>();
    const BuiltModel* const shape = look ? BuiltModel::Find(look->mesh) : nullptr;
    if (!shape)
        return;
    BoxCollider& box = Owner().Add<BoxCollider>();
    box.SetBox(shape->mesh.bounds.Middle(), shape->mesh.bounds.Size());
    onDetachCollider = box;
}

// --- respawn

void DamagerAddNode::Reborn()
{
    Owner().SetActive(true);
    SetOn(true);
    _isDestroyed = false;
    if (trashClear)
        trashClear->CancelClear();
    SwitchColliders(true);
    if (Body* body = myRigidbody())
        Owner().Destroy(*body);
    Owner().SetParent(defaultParent.Get());
    Owner().SetLocalRotation(defaultRotation);
    Owner().SetLocalScale(Vector3(1));
    Owner().SetLayer(rootNode->Owner().Layer());
    StopRoutines();
    Owner().SetLocalPosition(defaultPosition);
    if (!isDetachible || !RoundView::Now().Reborned())
        return;
    Owner().SetLocalPosition(defaultPosition + defaultRotation * rebornEffectVector * 2.f);
    StartRoutine(ReBornEffect());
}

Routine DamagerAddNode::ReBornEffect()
{
    const auto missing = [this] { return LengthSquared(Owner().LocalPosition() - defaultPosition); };
    float last = missing();
    co_yield Seconds(Dice::Float(0, 0.5f));
    while (last > ArrivedSquared)
    {
        Owner().SetLocalPosition(Lerp(Owner().LocalPosition(), defaultPosition, Clock::FrameTime() * 5));
        last = missing();
        co_yield NextFrame();
    }
}

// --- parts that do no damage

void DamagerNodeDelayTras::InitNode()
{
    DamagerAddNode::InitNode();
    if (!trashClear)
        return;
    trashClear->isRemoveCollider = isRemoveCollider;
    trashClear->isRemoveRigidbody = isRemoveRigidbody;
}

void DamagerNodeDelayTras::DetachThis(bool withImpulse)
{
    DamagerAddNode::DetachThis(withImpulse);
    AfterDeath();
}

void DamagerNodeDelayTras::AfterDeath()
{
    Owner().SetTag("softBody");
}

// --- decorations

void DamagerJointNode::InitNode()
{
    DamagerNodeDelayTras::InitNode();
    if (Joint* hinge = Owner().Get<Joint>())
        Owner().Destroy(*hinge);
    if (Body* body = myRigidbody())
        Owner().Destroy(*body);
    _bonet = Owner().Get<Bonet>();
    if (!_bonet && isEnableHinge)
        _bonet = Owner().Add<Bonet>();
    if (_bonet)
        _bonet->SetOn(false);
}

void DamagerJointNode::BeginHindge()
{
    constexpr float askew = 15; // degrees to each side
    isIoHindge = true;
    if (isEnableHinge)
        _bonet->SetOn(true);
    else
        Owner().SetLocalRotation(
            FromEuler({Dice::Float(-askew, askew), Dice::Float(-askew, askew), Dice::Float(-askew, askew)}));
}

void DamagerJointNode::DetachThis(bool withImpulse)
{
    if (_bonet)
        _bonet->SetOn(false);
    DamagerNodeDelayTras::DetachThis(withImpulse);
}

void DamagerJointNode::Reborn()
{
    if (_bonet)
        _bonet->SetOn(false);
    isIoHindge = false;
    DamagerNodeDelayTras::Reborn();
}

// --- removal

void TrashClear::RunClear()
{
    SetOn(true);
    if (Owner().IsActive())
        StartRoutine(LifeWork());
}

void TrashClear::OnStarted() // called after the first RunClear, which therefore uses the longer default
{
    lifeTimeDefault = Constants::instance().trashClearLifeTime;
}

Object& TrashClear::UpdateChild()
{
    return Owner().ChildCount() && !Owner().Get<Model>() ? Owner().Child(0) : Owner();
}

Routine TrashClear::LifeWork()
{
    isDes = false;
    if (isCar)
        co_yield NextFrame();
    else
        co_yield Seconds(lifeTimeDefault * Dice::Float(0.9f, 1.1f));
    Owner().SetLayer(Constants::LayerTrashInMap);
    const auto isMoving = [this]
    {
        const Body* body = Owner().Get<Body>();
        return body && Length(body->Velocity()) > Settled;
    };
    if (!Owner().Get<Body>())
    {
        DestroyThis();
        co_return;
    }
    while (isMoving())
        co_yield Seconds(0.2f);
    if (!isRemoveRigidbody && !isRemoveCollider)
        StartRoutine(Melt());
    co_yield Seconds(meltTimeDef);
    DestroyThis();
}

Routine TrashClear::Melt()
{
    if (Body* body = Owner().Get<Body>())
        body->SetKinematic(true); // otherwise the ground would stop the part
    for (float left = meltTimeDef; left > 0; left -= Clock::FrameTime() * Clock::Scale())
    {
        Object& sinking = UpdateChild();
        sinking.SetPosition(sinking.Position() - Up * Clock::FrameTime());
        co_yield NextFrame();
    }
}

void TrashClear::DestroyThis()
{
    if (std::exchange(isDes, true))
        return;
    if (!isRemoveRigidbody)
        Owner().SetActive(false);
    else if (isRemoveCollider && myNode && myNode->onDetachCollider)
        myNode->onDetachCollider->SetOn(false);
    if (Body* body = Owner().Get<Body>())
        Owner().Destroy(*body);
}

void TrashClear::CancelClear()
{
    StopRoutines();
    if (&UpdateChild() != &Owner())
        UpdateChild().SetLocalPosition(Vector3(0));
}

DESCRIBE(DamagerAddNode, Component, isDetachible, mass, randomDirectionForce, onLiveCollider, onDetachCollider);
DESCRIBE(DamagerNodeDelayTras, DamagerAddNode, isRemoveCollider, isRemoveRigidbody);
DESCRIBE(DamagerJointNode, DamagerNodeDelayTras, isEnableHinge);
DESCRIBE(TrashClear, Component);
