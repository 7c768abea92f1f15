#pragma once
#include "combat/Damage.h"
#include "combat/ObjectCacheItem.h"
#include "engine/maths/Maths.h"

class Particles;

// Base of all projectiles. The target and the time of the hit are set before the launch, so that all devices show the
// same hit. Without a target, the projectile flies straight ahead until its time is up.
class ObjectCacheBullet : public ObjectCacheNetItem
{
public:
    static constexpr int TARGET_NULL = -1, TARGET_BALL = -2;
    Ref<Object> rocketModel; // hidden at the end of the flight, while the trail fades
    Ref<Particles> fire;     // trail
    Ref<Driver> driverOwner;

    // --- aiming
    struct Aim
    {
        Ref<Object> target;      // car or ball, null if there is no target
        int index = TARGET_NULL; // participant index, TARGET_BALL or TARGET_NULL
        float time = -1;         // flight time in seconds
    };
    static Aim FindTarget(const Object& from, bool random, int angle); // angle: degrees to each side
    static std::vector<Object*> PotentionalTargets(const Object& from);
    // Returns the squared distance in m², or the largest float if the point is outside the angle.
    static float GetDistanceTo(const Object& from, Vector3 point, int angle);
    static float GetDistanceTo(const Object& from, Vector3 point); // uses the angle of rockets
    static float TimeToHit(Vector3 shooter, Vector3 target, Vector3 velocity, float speed, float longest);
    // Returns whether a projectile aimed at the target's future position has passed it after `time` seconds.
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

    Ref<CarScript> targetCar; // null if the target is the ball, or if there is none
    Ref<Object> target;
    Vector3 positionOnStart{0};
    float damageToAssign = 0;

private:
    void FindLaunchTarget(int index);
    void FlyToTarget();
    void End();
    Routine PostHitWait();
    void SetExplosionPush(int code);
    void ExplosionPush();
    void SetLerpPos(float share);

    bool isBulletAlive = true;
    float lifeTime = 0;         // seconds left, without a target
    Vector3 nonTargetNormal{0}; // velocity without a target, m/s
    Vector3 explosPush{0};      // m/s, applied to the target car
    // Round time of launch and hit, in seconds, and distance to the target at launch, in metres.
    float timeOfStart = 0, timeForExplosion = 0, distanceOnStart = 0;
};

class Rocket : public ObjectCacheBullet
{
public:
    static Aim FindTarget(const Object& from);

private:
    void LaunchSparkle() override;
};
