#pragma once
#include "combat/Damage.h"
#include "combat/ObjectCacheItem.h"
#include "engine/maths/Maths.h"
#include "round/Driver.h"

class AudioSource;
class DamagerRootNode;
class Image;

// Base of mines, puddles and shields. Mines and puddles arm themselves when their owner has moved away. They stay armed
// for their lifetime, during which they affect cars that drive into them.
class DropObjectScript : public ObjectCacheNetItem
{
public:
    Ref<Object> mainObject; // visible part; the particles of a mine play while it is armed
    Ref<Driver> ownerDriver;
    float lifeTime = 1; // seconds from the moment when it is armed
    void SetOwner(Driver* driver) { ownerDriver = driver; }
    bool IsArmed() const { return isArmed; }

    void OCShow() override;
    void OCHide() override;
    virtual void CarEnteredEffect(CarScript&) {} // the part of a mine's explosion that every device runs

protected:
    void OnTriggerEntered(const Trigger& entry) override;
    virtual void EnabledLifeTime() { WakeUp(); }
    virtual void WakeUp();
    virtual void EndOfLife();
    virtual void CarEntered(CarScript&) {} // called only on the device that decides the hit
    virtual void FootBallMine(Object& /*ball*/) {}
    bool IsOwnerWithin(float squared) const; // squared distance, m²

    bool isArmed = false;

private:
    Routine PostWakeUp();
};

// Falls to the ground, arms itself and explodes under the first car.
class MineScript : public DropObjectScript
{
public:
    static constexpr const char* kBoom = "boom";
    float damage = 0;
    bool electric = false;    // also restarts the cooldowns of the victim's power-ups
    Ref<Object> craterObject; // optional

    void OCBorn() override;
    void CarEnteredEffect(CarScript& car) override;
    void ReciveNetMessage(const std::string& message) override; // kBoom: explodes without hurting a car

protected:
    void WakeUp() override;
    void EndOfLife() override;
    void CarEntered(CarScript& car) override;
    void FootBallMine(Object& ball) override;
    virtual std::vector<DamagerRootNode*> GetTargets(CarScript& first) const;
    virtual void DamageCar(DamagerRootNode& health) const;
    virtual DamageType MyDamageType() const { return electric ? DamageType::emp : DamageType::mine; }
    virtual void MineExplosionEffect();
    void CreateCrator() const;

private:
    void CarEnteredActions(CarScript* car); // null if no car triggered the mine
    void ShowArmed(bool on) const;
    Routine WaitForActivate();
    bool Fall(); // returns whether it is still falling
    void MineWakeUp();
    float positionYtarget = 0; // height of the ground
    float positionYspeed = -1; // m/s downwards; negative if there is no ground to fall to
};

// Damages all cars in range: in team modes only those of opponents, in other modes even its owner's.
class MineScriptSplash : public MineScript
{
    std::vector<DamagerRootNode*> GetTargets(CarScript& first) const override;
    DamageType MyDamageType() const override { return DamageType::splash; }
    void MineExplosionEffect() override;
};

// Stays on the road for a while and affects cars that drive through it.
class PuddleDropScript : public DropObjectScript
{
public:
    float timerEffect = 0; // seconds for which a car is affected
    void OCHide() override;

protected:
    void WakeUp() override;

private:
    Routine WaitForActivate();
};

class OilPuddleScript : public PuddleDropScript
{
    void CarEntered(CarScript& car) override;
};

class SlowPuddleScript : public PuddleDropScript
{
    void CarEntered(CarScript& car) override;
};

// Shield around its owner's car. DamagerRootNode reduces the damage until this object ends the protection.
class ShieldPuddleScript : public DropObjectScript
{
public:
    Ref<Object> car;
    Ref<Object> shield; // visible part
    Ref<AudioSource> finishSound;
    Ref<Image> showTime; // dial for the remaining time

    void SetFillAmount(float share);
    void EndOfSHield();
    void StartEffecr(); // called when the car is hit: flashes
    void OCShow() override;
    void OCHide() override;

private:
    void OnLateFrame() override;
    void EnabledLifeTime() override;
    Routine StartLife();
    Routine Flash();
    void EndOfLife() override;
    void FadeWithin(float seconds);
    void Release();
    RoutineHandle flash;
};
