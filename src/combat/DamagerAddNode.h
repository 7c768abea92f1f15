#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Body;
class Bonet;
class Collider;
class DamagerRootNodeBase;
class TrashClear;

// A visible piece of something that can be destroyed: it flies off when that dies, and comes back with it.
class DamagerAddNode : public Component
{
public:
    bool isDetachible = true;                       // else it is only hidden where a wreck replaces it
    float mass = 100;                               // kg, once it flies
    float randomDirectionForce = 20;                // m/s, at most
    Ref<Collider> onLiveCollider, onDetachCollider; // optional, may be the same

    int deep() const { return _deep; }    // levels below the thing it belongs to
    void InitCarTrash() { isCar = true; } // of a thing with health: it is cleared away at once
    bool isDestroyed() const { return _isDestroyed; }
    DamagerRootNodeBase* GetRoot() const;
    void AttachToRoot(DamagerRootNodeBase* model);
    virtual void DetachThis(bool withImpulse);
    virtual void Reborn();

protected:
    void OnStarted() override { InitNode(); }
    virtual void InitNode();
    void SwitchColliders(bool isLive);
    Body* myRigidbody() const;

    Ref<DamagerRootNodeBase> rootNode;
    Ref<TrashClear> trashClear; // of detachable ones
    bool isCar = false;

private:
    void FlyOff(bool withImpulse);
    void MakeDetachCollider(); // a box around its model
    Routine ReBornEffect();

    Vector3 defaultPosition{0};
    Quaternion defaultRotation = NoTurn;
    Ref<Object> defaultParent;
    Vector3 rebornEffectVector{0}; // from where it flies back in
    int _deep = 0;
    bool _isDestroyed = false;
};

// One that may stay on the ground. Cars take no damage from it.
class DamagerNodeDelayTras : public DamagerAddNode
{
public:
    bool isRemoveCollider = false, isRemoveRigidbody = false; // then it lies where it came to rest
    void DetachThis(bool withImpulse) override;
    void AfterDeath(); // from now on it is soft

protected:
    void InitNode() override;
};

// Decoration of a car, lost in two stages as health goes: first loose, then off.
class DamagerJointNode : public DamagerNodeDelayTras
{
public:
    bool isEnableHinge = false; // loose it flaps; else it hangs askew
    void BeginHindge();
    bool IsHinge() const { return isIoHindge; }
    void DetachThis(bool withImpulse) override;
    void Reborn() override;

private:
    void InitNode() override;
    Ref<Bonet> _bonet;
    bool isIoHindge = false;
};

// Clears a flown-off part away: it comes to rest, sinks into the ground and is gone.
class TrashClear : public Component
{
public:
    void RunClear();
    void CancelClear();
    void NetKill() { DestroyThis(); } // at once

private:
    friend class DamagerAddNode;
    friend class DamagerNodeDelayTras;
    void OnStarted() override;
    Routine LifeWork();
    Routine Melt();
    void DestroyThis();
    Object& UpdateChild(); // what sinks

    float lifeTimeDefault = 5;              // seconds, of the first time; later ones are shorter
    float meltTimeDef = 0.5f, meltTime = 0; // seconds that it sinks, and what is left of them
    Ref<DamagerAddNode> myNode;
    bool isCar = false, isRemoveRigidbody = false, isRemoveCollider = false;
    bool isDes = false;
};

// Whatever enters it is gone.
class TrasEater : public Component // placed by nobody
{
    void OnTriggerEntered(const Trigger& entry) override;
};
