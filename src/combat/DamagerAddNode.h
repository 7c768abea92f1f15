#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"

class Body;
class Bonet;
class Collider;
class DamagerRootNodeBase;
class TrashClear;

// A visible part of a destructible object. When the object is destroyed, the part flies off or disappears. When the
// object respawns, the part returns.
class DamagerAddNode : public Component
{
public:
    bool isDetachible = true;        // false: never flies off, but is hidden if a wreck replaces the object
    float mass = 100;                // kg; used after the part has come off
    float randomDirectionForce = 20; // m/s; the random part of the push is up to half of this on each axis
    Ref<Collider> onLiveCollider, onDetachCollider; // optional; without the second, FlyOff creates a box

    int deep() const { return _deep; }    // depth in the object tree, below the root node
    void InitCarTrash() { isCar = true; } // for parts of objects with health, see isCar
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
    Ref<TrashClear> trashClear; // null if not detachable
    bool isCar = false;         // part of an object with health: removed as soon as it has come to rest

private:
    void FlyOff(bool withImpulse);
    void MakeDetachCollider();
    Routine ReBornEffect();

    Vector3 defaultPosition{0};
    Quaternion defaultRotation = NoTurn;
    Ref<Object> defaultParent;
    Vector3 rebornEffectVector{0}; // direction from which the part flies back on a respawn
    int _deep = 0;
    bool _isDestroyed = false;
};

// A part that does no collision damage to cars after it has come off.
class DamagerNodeDelayTras : public DamagerAddNode
{
public:
    // Not set in any scene. With isRemoveRigidbody, the part stays where it came to rest. If isRemoveCollider is also
    // set, cars can drive through it.
    bool isRemoveCollider = false, isRemoveRigidbody = false;
    void DetachThis(bool withImpulse) override;
    void AfterDeath(); // turns off collision damage from this part

protected:
    void InitNode() override;
};

// Gear or "decoration" of a car. As the car's health drops, it first hangs loose, then falls off.
class DamagerJointNode : public DamagerNodeDelayTras
{
public:
    bool isEnableHinge = false; // true: a loose part flaps; not set in any scene, so that parts hang at an angle
    void BeginHindge();
    bool IsHinge() const { return isIoHindge; }
    void DetachThis(bool withImpulse) override;
    void Reborn() override;

private:
    void InitNode() override;
    Ref<Bonet> _bonet;
    bool isIoHindge = false;
};

// Removes a part that has come off: waits until it has come to rest, sinks it into the ground and hides it.
class TrashClear : public Component
{
public:
    void RunClear();
    void CancelClear();
    void NetKill() { DestroyThis(); } // removes the part without waiting

private:
    friend class DamagerAddNode;
    friend class DamagerNodeDelayTras;
    void OnStarted() override;
    Routine LifeWork();
    Routine Melt();
    void DestroyThis();
    Object& UpdateChild(); // the object that sinks

    float lifeTimeDefault = 5; // seconds until the first removal; later ones use Constants::trashClearLifeTime
    static constexpr float meltTimeDef = 0.5f; // seconds of sinking
    Ref<DamagerAddNode> myNode;
    bool isCar = false, isRemoveRigidbody = false, isRemoveCollider = false;
    bool isDes = false;
};
