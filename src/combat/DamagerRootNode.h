#pragma once
#include "combat/DamagerRootNodeBase.h"

class AI_Deathmatch;
class CarSoundsManager;
class DamagerJointNode;
class HP_bar;
class Particles;
class ShieldPuddleScript;
class ShopGear;

// Health of cars, barrels and other objects that don't break at a mere touch. By default, a car's health comes from the
// armour of its gears and wheels. DamagerRams.cpp implements collision damage; DamagerDeaths.cpp death, kill credit and
// respawn.
class DamagerRootNode : public DamagerRootNodeBase
{
public:
    float maxHP() const;
    void SetMaxHP(float health) { _customMaxHP = health; } // replaces the armour
    float currentHP() const { return _hp; }
    bool IsDead() const { return _hp <= 0; }
    void SetBotHPmodificator(float factor) { _botHPmultipler = factor; }
    void ClearGears();
    void AddGear(const ShopGear& gear, int level);
    float wheelArmor = 0; // armour that the wheels add, compared to the starter wheels

    void ReciveDamage(Damage& hit, bool isInstantKill); // applies all defences first; instant kills ignore them
    void ApplyDamageWithSyncHP(Damage& hit, float newHP);
    void Heal(float amount);
    void RefreshPassive() { _hp = maxHP(); }
    void AddKills();                // reports the death to the round, which credits the attacker
    void DeepDeath(CarScript& car); // called when the car falls off the level
    void waterDeath();
    bool armorBonusTime = false; // a shield is active
    Ref<ShieldPuddleScript> shieldEffect;
    void DisableArmorBonus();
    void StartBonus(int kind); // 2 activates the protection of a shield, other values do nothing
    void PowerUpBonus(int kind) { StartBonus(kind); }

    // Returns the damage that this object takes in a collision, as a vector along the velocity; zero for light
    // collisions. Also pushes a car that is rammed hard. `other` is null for walls and objects without health.
    virtual Vector3 CalculateDamage(Vector3 relativeVelocity, DamagerRootNode* other);
    virtual float RamDamage();
    virtual void CheckDecorationDamage(); // loosens and drops decorations as health decreases

    bool needToUpdateMass = false; // the car updates its centre of mass in the next physics step
    Ref<AI_Deathmatch> aiWatcher;
    Ref<HP_bar> hpBar; // in the HUD, above the car; null for other objects, and without a HUD
    std::vector<Ref<Particles>> lowHpParticles;

    bool AddNode(DamagerAddNode& part) override;
    void RemoveNode(DamagerAddNode& part) override;
    void DestroyThisObject(bool isExplosive) override;
    void Reborn() override;
    void DeatchCost() override {} // the round scores kills itself

protected:
    void OnStarted() override;
    void OnContactBegan(const Contact& hit) override;
    virtual bool CheckCollisionAvaible(const Contact& hit);
    void ApplyNewHPValues(float newHP);

    float _hp = 0;

private:
    void MeetRammer(CarScript& other, const Driver& attacker);
    float BumperFactor(const DamagerRootNode& other) const;
    float CalculateDefenceDmagaeWitchStatuses() const;
    float ArmorBonus() const;
    float DefenceMultiupler(DamageType type) const;
    float PerkArmor(DamageType type) const;
    Driver* MyDriver() const;
    bool IsPlayersCar() const; // true for the local player's car during a round
    float curHpDecorRelative() const;
    int curHpDecorInt() const; // decoration hits that are left at the current health
    void DecorDamageOnce();
    DamagerJointNode* GetNearestNode() const; // random, despite its name
    void ShowSmoke();
    void CountInStatistics() const; // the local player's kills by damage type
    void HuntDropCheck(bool tellsOthers);

    float _customMaxHP = -1, _botHPmultipler = 1;
    std::vector<const ShopGear*> gears;
    std::vector<int> gearLvls;
    std::vector<Ref<DamagerJointNode>> decors, deadDecors; // decorations on the car, and those that fell off
    // Each decoration takes two hits: the first loosens it, the second knocks it off.
    int decorDamageCount = 0, decorDamageCountRecived = 0;
    // Fraction of maximum health below which the car smokes and has lost all decorations.
    static constexpr float fireLowHP = 0.1f;
    Ref<CarSoundsManager> soundMagarer;
};
