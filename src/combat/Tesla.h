#pragma once
#include "combat/ObjectCacheBullet.h"

class Bolt;
class DamagerRootNode;

// Ball lightning. When it hits, it jumps to all other cars nearby with a quarter of its damage.
class Tesla : public ObjectCacheBullet
{
public:
    // A single jump: shows the effect, and damages `health` unless it is null. If `to` is the ball, the jump kicks it.
    static void SendTeslaSplashDamage(Object& from, Object& to, DamagerRootNode* health, int owner, float damage);

    // Result of FindTarget, which finds the next target for a bolt at `from`, for chains of more than one jump. `place`
    // is an index into PotentionalTargets, `used` lists those already hit. A rebound can go in any direction, a shot
    // only forward.
    struct Victim
    {
        Ref<Object> target; // null if none is in range
        int place = -1;
    };
    static Victim FindTarget(const Object& from, const CarScript& ownerCar, const std::vector<int>& used,
                             bool isRebound);
    DamageType MyDamageType() const override { return DamageType::tesla; }

private:
    void LaunchSparkle() override;
    void HitEffect() override;
    void HitTarget() override;
};

// Lightning from the target of a Tesla to a car that it jumps to.
class TeslaLinkEffect : public SimpleCachedObject
{
public:
    Ref<Bolt> bolt;
    float _effectLifeTime = 0.2f; // seconds
    void SetEffectAnchors(Object& from, Object& to);

private:
    Routine LinkEffect();
};
