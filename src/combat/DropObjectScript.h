#pragma once
#include "combat/Damage.h"
#include "combat/ObjectCacheItem.h"
#include "engine/maths/Maths.h"

class AudioSource;
class DamagerRootNode;
class Image;

// What a power-up leaves behind. It wakes up once its owner is out of the way, is armed for its life time, and acts on
// the car that drives into it.
class DropObjectScript : public ObjectCacheNetItem
{
public:
    Ref<Object> mainObject;  // what is seen; its particles show that it is armed
    Ref<Driver> ownerDriver; // who dropped it
    float lifeTime = 1;      // seconds
    void SetOwner(Driver* driver) { ownerDriver = driver; }
    bool IsArmed() const { return isArmed; }

    void OCShow() override;
    void OCHide() override;
    virtual void CarEnteredEffect(CarScript&) {} // on every device

protected:
    void OnTriggerEntered(const Trigger& entry) override;
    virtual void EnabledLifeTime() { WakeUp(); }
    virtual void WakeUp();
    virtual void EndOfLife();
    virtual void CarEntered(CarScript&) {} // where the hit is decided
    virtual void FootBallMine(Object& /*ball*/) {}
    bool IsOwnerWithin(float squared) const; // m²

    bool isArmed = false, isDestroyed = false;

private:
    Routine PostWakeUp();
};

// Falls to the ground, waits and bursts below the first car.
class MineScript : public DropObjectScript
{
public:
    static constexpr const char* kBoom = "boom";
    float damage = 0;
    bool electric = false;    // all weapons of its victim must load again
    Ref<Object> craterObject; // optional

    void OCBorn() override;
    void CarEnteredEffect(CarScript& car) override;
    void ReciveNetMessage(const std::string& message) override; // kBoom: by itself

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
    void CarEnteredActions(CarScript* car); // none: it goes off by itself
    void Boom(CarScript* car);
    void ShowArmed(bool on) const;
    Routine WaitForActivate();
    bool Fall(); // it still does
    void MineWakeUp();
    float positionYtarget = 0; // the ground
    float positionYspeed = -1; // m/s; below 0: it lies
};

// Hurts everybody around it, its owner too.
class MineScriptSplash : public MineScript
{
    std::vector<DamagerRootNode*> GetTargets(CarScript& first) const override;
    DamageType MyDamageType() const override { return DamageType::splash; }
    void MineExplosionEffect() override;
};

// Lies on the road and acts on every car that drives through.
class PuddleDropScript : public DropObjectScript
{
public:
    float timerEffect = 0; // seconds that it works on a car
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

// Surrounds its owner's car.
class ShieldPuddleScript : public DropObjectScript
{
public:
    Ref<Object> car;
    Ref<Object> shield; // what is seen
    Ref<AudioSource> finishSound;
    Ref<Image> showTime; // what is left of it

    void SetFillAmount(float share);
    void EndOfSHield(); // its time is up
    void StartEffecr(); // it was hit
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
