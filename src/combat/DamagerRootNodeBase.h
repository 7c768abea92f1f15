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

// Base of everything that can be destroyed in a round: a component of the root object of a car, barrel or fence.
// Manages the parts that fly off, and stores who touched or damaged the object last.
class DamagerRootNodeBase : public Component
{
public:
    using DamageType = ::DamageType;

    bool undestracted = false;  // takes no damage; a car still dies if it falls off the level or into water
    float damage = 0;           // scales the collision damage that this object does to others
    float bamperAngle = 0;      // degrees; collisions within this angle to each side of the front hit the bumper
    float magicValue = 0.05f;   // scales the collision damage that this object takes
    Ref<Wrek> afterDeathObject; // wreck, optional
    OnDestroyEffectType deathEffectType = OnDestroyEffectType::none;
    Ref<AnimationPlayer> triggerAnimation; // played on death; not set in any scene
    float myDestroyCost = 0;               // score for destroying it; not set in any scene
    Signal<DamagerRootNodeBase&> onDestroy;

    CarScript* car() const;   // null if this is not a car
    int lastTouchCar() const; // participant whose car touched this object within the last 5 s, or -1
    void SetTouh(int carIndex);
    int lastDamageMaker() const; // participant who gets the credit for destroying this object, or -1
    DamageType lastDamageType = DamageType::car;
    float lastDamageTime = 0; // round time in seconds, see PlayTime
    int lastDamageCar = -1;   // participant who last damaged this object, or -1; deaths ignore damage from too long ago
    bool IsInLastDamagerTime() const;
    bool isSilentDeath() const { return lastDamageType == DamageType::waterDeath; }
    bool IsMineCollider(const Collider* collider) const;
    Vector3 lastVeloVector{0}; // relative velocity of the last car that touched it; 0 for objects with health

    void DestroyRootNode(bool isFromNet);         // ignored if another device simulates the object, unless isFromNet
    void RPCDestroyThisObject() { BeginDeath(); } // destroys the object even if another device simulates it
    Ref<MultiplayerAgentCar> mpAgentUDP;          // only set for cars and explosive barrels in online rounds

    virtual bool AddNode(DamagerAddNode& part);
    virtual void RemoveNode(DamagerAddNode& part);
    virtual void DestroyThisObject(bool isExplosive);
    virtual void Reborn();
    virtual void DeatchCost(); // awards myDestroyCost; not used
    void LeaveDeathEffect();   // detaches the effect, so that it stays in place when the object respawns elsewhere

protected:
    void OnStarted() override;
    void OnContactBegan(const Contact& hit) override; // any touch by a car destroys it
    void BeginDeath();
    void BreakApart(bool isExplosive);
    static float PlayTime(); // seconds of play in this round

    Ref<CarScript> _car;
    std::vector<Ref<DamagerAddNode>> nodes; // sorted by depth in the object tree
    int _lastTouchCar = -1;
    double _lastTouchTime = 0; // Clock::Now
    Ref<Object> deathEffect;

private:
    Routine DeathTime();
    bool _dt = false; // dying or dead
    RoutineHandle dying;
};
