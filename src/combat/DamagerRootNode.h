#pragma once
#include "combat/DamagerRootNodeBase.h"

class AI_Deathmatch;
class CarSoundsManager;
class DamagerJointNode;
class HP_bar;
class Particles;
class ShieldPuddleScript;
class ShopGear;

// Health: of cars, and of things that take more than one hit. Armour comes from gears and wheels. What a ram does is in
// DamagerRams.cpp, how a car dies and who is credited in DamagerDeaths.cpp.
class DamagerRootNode : public DamagerRootNodeBase
{
public:
    float maxHP() const;
    void SetMaxHP(float health) { _customMaxHP = health; } // instead of the armour
    float currentHP() const { return _hp; }
    bool IsDead() const { return _hp <= 0; }
    void SetBotHPmodificator(float factor) { _botHPmultipler = factor; }
    void ClearGears();
    void AddGear(const ShopGear& gear, int level);
    float wheelArmor = 0; // beyond that of a new player's wheels

    void ReciveDamage(Damage& hit, bool isInstantKill); // through all defences
    void ApplyDamageWithSyncHP(Damage& hit, float newHP);
    void Heal(float amount);
    void RefreshPassive() { _hp = maxHP(); }
    void AddKills();                // credits its death
    void DeepDeath(CarScript& car); // it falls below the level
    void waterDeath();
    bool armorBonusTime = false; // a shield is up
    Ref<ShieldPuddleScript> shieldEffect;
    void DisableArmorBonus();
    void StartBonus(int kind); // of a power-up that helps: 2 is a shield
    void PowerUpBonus(int kind) { StartBonus(kind); }

    virtual Vector3 CalculateDamage(Vector3 relativeVelocity, DamagerRootNode* other); // by a ram, along the velocity
    virtual float RamDamage();
    virtual void CheckDecorationDamage(); // parts loosen and fall off as health goes

    bool needToUpdateMass = false; // for the car's next step
    Ref<AI_Deathmatch> aiWatcher;
    Ref<HP_bar> hpBar; // over it, while somebody looks
    std::vector<Ref<Particles>> lowHpParticles;

    bool AddNode(DamagerAddNode& part) override;
    void RemoveNode(DamagerAddNode& part) override;
    void DestroyThisObject(bool isExplosive) override;
    void Reborn() override;
    void DeatchCost() override {} // knock-outs are paid by the round

protected:
    void OnStarted() override;
    void OnContactBegan(const Contact& hit) override;
    virtual bool CheckCollisionAvaible(const Contact& hit);
    void ApplyNewHPValues(float newHP);

    float _hp = 0;

private:
    bool CheckCarCollisionSpam(CarScript& other); // false: it has rammed in this step already
    void MeetRammer(CarScript& other, const Driver& attacker);
    float BumperFactor(const DamagerRootNode& other) const;
    float CalculateDefenceDmagaeWitchStatuses() const;
    float ArmorBonus() const;
    float DefenceMultiupler(DamageType type) const;
    float PerkArmor(DamageType type) const;
    Driver* MyDriver() const;
    bool IsPlayersCar() const; // of the player at this device, in a round
    float curHpDecorRelative() const;
    int curHpDecorInt() const; // so many stages of its decoration are left
    void DecorDamageOnce();
    DamagerJointNode* GetNearestNode() const; // any of those still on the car, by chance
    void ShowSmoke();
    void CountInStatistics() const; // the player's, by weapon; AddKills credits the one who did it
    void HuntDropCheck(bool tellsOthers);

    float _customMaxHP = -1, _botHPmultipler = 1;
    std::vector<const ShopGear*> gears;
    std::vector<int> gearLvls;
    std::vector<Ref<DamagerJointNode>> decors, deadDecors; // still on the car, and knocked off
    int decorDamageCount = 0, decorDamageCountRecived = 0; // two for each of them: loose, and off
    std::vector<Ref<CarScript>> otherCars;                 // the first one that has rammed it in this physics step
    double lastTimeCheck = -1;                             // Clock::Now of that step
    static constexpr float fireLowHP = 0.1f; // share of the health: it smokes, and every decoration is off
    Ref<CarSoundsManager> soundMagarer;
};
