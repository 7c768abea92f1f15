#pragma once
#include "engine/core/Ref.h"

class CarScript;
class DamagerRootNode;
class Driver;

enum class DamageType // one byte between peers; servers let those through that IsSoundDamage knows
{
    car, // a ram
    rocket,
    mine,
    barrel,
    splash,
    tesla,
    deepDeath,
    gatling,
    emp,
    meteorit,
    waterDeath
};

// One hit: how much, of what kind, and whose.
class Damage
{
public:
    Damage(float amount, DamageType type, int ownerIndex); // the owner's place among the round's players
    // Every weapon, explosion and collision reports here. Online, a hit of ours on a car goes to its own device
    // instead.
    static void SendDamage(float amount, int ownerIndex, DamagerRootNode& target, DamageType type);
    void ApplyOnTarget(DamagerRootNode& target);
    // Online, all devices see the same ram or explosion, and only one of them may count it: the one that simulates the
    // car which does the damage. Ask before SendDamage; pushes and effects are everybody's.
    static bool IsDecidedBy(const CarScript* car);           // none: no car did it, each device counts for itself
    void ApplyMultipler(float factor) { _damage *= factor; } // by the defences; what was taken is left in it

    float damage() const { return _damage; }
    DamageType damageType() const { return _type; }
    int ownerIndex() const { return _ownerIndex; } // below 0: nobody's
    Driver* owner();

private:
    float _damage;
    int _ownerIndex;
    DamageType _type;
    bool _isOwnerInited = false;
    Ref<Driver> _owner;
};
