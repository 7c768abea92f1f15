#pragma once
#include "combat/Damage.h"
#include "combat/ObjectCacheItem.h"
#include "engine/maths/Maths.h"

class Particles;

// What a weapon fires. It chose its target as it was fired, and flies as a function of the round's clock, so that all
// devices see it hit at the same moment. Without a target it flies straight on and is gone.
class ObjectCacheBullet : public ObjectCacheNetItem
{
public:
    static constexpr int TARGET_NULL = -1, TARGET_BALL = -2;
    Ref<Object> rocketModel; // hidden at the hit, while the trail fades
    Ref<Particles> fire;     // the trail
    Ref<Driver> driverOwner; // who fired it

    // --- aiming
    struct Aim
    {
        Ref<Object> target;      // a car, or the ball; none
        int index = TARGET_NULL; // participant
        float time = -1;         // seconds of flight
    };
    static Aim FindTarget(const Object& from, bool random, int angle); // degrees to each side
    static std::vector<Object*> PotentionalTargets(const Object& from);
    static float GetDistanceTo(const Object& from, Vector3 point, int angle); // squared; the largest float beside it
    static float GetDistanceTo(const Object& from, Vector3 point);            // within the angle of rockets
    static float TimeToHit(Vector3 shooter, Vector3 target, Vector3 velocity, float speed, float longest);
    // Something that flies straight at where the target will be has passed it by then.
    static bool IsOverFlight(Vector3 shooter, Vector3 target, Vector3 velocity, float speed, float time);

    virtual void Launch(const std::string& text, const Object& from, float mostDamage);
    void OCShow() override;
    void OCHide() override;
    virtual DamageType MyDamageType() const { return DamageType::rocket; }

protected:
    void OnFrame() override;
    virtual float PushPower() const;
    virtual float FootballKickPower() const { return 1; }
    virtual void LaunchSparkle() {}
    virtual void HitEffect();
    virtual void HitTarget();
    virtual void DetachParticles();

    Ref<CarScript> targetCar; // none for the ball
    Ref<Object> target;
    Vector3 positionOnStart{0};
    float damageToAssign = 0;

private:
    void FindLaunchTarget(int index);
    void FlyToTarget();
    void End();
    Routine PostHitWait();
    void SetExplosionPush(int code);
    void ExplosionPush(); // of the target
    void SetLerpPos(float share);

    bool isBulletAlive = true;
    float lifeTime = 0;         // seconds, of a straight flight
    Vector3 nonTargetNormal{0}; // m/s
    Vector3 explosPush{0};      // m/s, for the target
    float timeOfStart = 0, timeForExplosion = 0, distanceOnStart = 0;
};

class Rocket : public ObjectCacheBullet
{
public:
    static Aim FindTarget(const Object& from);

private:
    void LaunchSparkle() override;
};
