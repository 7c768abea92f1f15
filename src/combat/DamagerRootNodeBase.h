#pragma once
#include "combat/Damage.h"
#include "engine/core/Component.h"
#include "engine/core/Signal.h"
#include "engine/maths/Maths.h"

class AnimationPlayer;
class CarScript;
class Collider;
class DamagerAddNode;
class MultiplayerAgentCar;
class Wrek;

enum class OnDestroyEffectType
{
    none,
    car,
    cactus,
    fence,
    metal,
    sign,
    metalFence
};

// Whatever can be destroyed in a round: on the root of a car, a barrel, a fence. It knows the parts that fly off, who
// touched and hurt it last, and dies once in each life.
class DamagerRootNodeBase : public Component
{
public:
    using DamageType = ::DamageType;

    bool undestracted = false;   // takes no damage
    float damage = 0;            // what it deals when it rams
    float bamperAngle = 0;       // half of the cone of its bumper, degrees
    float magicValue = 0.05f;    // of all collision damage
    bool useMinimalSpeed = true; // slow collisions do nothing
    Ref<Wrek> afterDeathObject;  // its wreck, if it leaves one
    OnDestroyEffectType deathEffectType = OnDestroyEffectType::none;
    Ref<AnimationPlayer> triggerAnimation;  // plays as it dies
    float myDestroyCost = 0;                // score for whoever destroyed it
    Signal<DamagerRootNodeBase&> onDestroy; // it has died

    CarScript* car() const;   // none for other things
    int lastTouchCar() const; // who touched it in the last 5 s, or -1
    void SetTouh(int carIndex);
    int lastDamageMaker() const; // who is to be credited with its death, or -1
    DamageType lastDamageType = DamageType::car;
    float lastDamageTime = 0; // play time
    int lastDamageCar = -1;   // the last damager, however long ago
    bool IsInLastDamagerTime() const;
    bool isSilentDeath() const { return lastDamageType == DamageType::waterDeath; }
    bool IsMineCollider(const Collider* collider) const;
    Vector3 lastVeloVector{0}; // of the last car that touched it, relative to it

    void DestroyRootNode(bool isFromNet);         // begins its death
    void RPCDestroyThisObject() { BeginDeath(); } // whoever decides about it
    Ref<MultiplayerAgentCar> mpAgentUDP;          // online only

    virtual bool AddNode(DamagerAddNode& part);
    virtual void RemoveNode(DamagerAddNode& part);
    virtual void DestroyThisObject(bool isExplosive);
    virtual void Reborn();
    virtual void DeatchCost(); // pays it; for a level's animation to call
    void LeaveDeathEffect();   // it goes on where it is, without the wreck

protected:
    void OnStarted() override;
    void OnContactBegan(const Contact& hit) override; // the touch of a car is enough
    void BeginDeath();
    void BreakApart(bool isExplosive);
    static float PlayTime(); // of the round

    Ref<CarScript> _car;
    std::vector<Ref<DamagerAddNode>> nodes; // from the nearest to the deepest
    int _lastTouchCar = -1;
    double _lastTouchTime = 0; // Clock::Now
    Ref<Object> deathEffect;

private:
    Routine DeathTime();
    bool _dt = false; // it is dying, or dead
    RoutineHandle dying;
};
