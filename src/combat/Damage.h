#pragma once
#include "engine/core/Ref.h"

class CarScript;
class DamagerRootNode;
class Driver;

enum class DamageType // sent online as one byte; a new type must also be allowed by the servers, see IsSoundDamage
{
    car, // any collision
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

class Damage
{
public:
    Damage(float amount, DamageType type, int ownerIndex); // ownerIndex: participant index, negative if none
    // Damages an object with health, for weapons, explosions and collisions. Online, if the local player hits another
    // driver's car, the damage is applied on that driver's device.
    static void SendDamage(float amount, int ownerIndex, DamagerRootNode& target, DamageType type);
    void ApplyOnTarget(DamagerRootNode& target);
    // Returns whether this device simulates `car`; always true if it is null. Online, every device sees the same hit,
    // but only one may apply the damage, so check this before calling SendDamage: with the attacking car for collisions
    // and explosions, with the car that is hit for projectiles, mines and kill zones.
    static bool IsAppliedHere(const CarScript* car);
    void ApplyMultipler(float factor) { _damage *= factor; }

    float damage() const { return _damage; }
    DamageType damageType() const { return _type; }
    int ownerIndex() const { return _ownerIndex; } // negative if none
    Driver* owner();

private:
    float _damage;
    int _ownerIndex;
    DamageType _type;
    bool _isOwnerInited = false;
    Ref<Driver> _owner;
};
