#pragma once
#include "combat/ObjectCacheBullet.h"

class Bolt;
class DamagerRootNode;

// A ball of lightning. From its target it jumps to every other car close by, with a quarter of its damage.
class Tesla : public ObjectCacheBullet
{
public:
    // One jump: what is seen of it, and its damage. The end may be the ball, which has no health.
    static void SendTeslaSplashDamage(Object& from, Object& to, DamagerRootNode* health, int owner, float damage);

    // Whom a bolt at `from` reaches next, for chains of more than one jump. Places are among the potential targets;
    // those in `used` were hit before. A rebound goes to any side, a shot only ahead.
    struct Victim
    {
        Ref<Object> target; // none in reach
        int place = -1;
    };
    static Victim FindTarget(const Object& from, const CarScript& ownerCar, const std::vector<int>& used,
                             bool isRebound);
    DamageType MyDamageType() const override { return DamageType::tesla; }
    void OCHide() override;

private:
    void LaunchSparkle() override;
    void HitEffect() override;
    void HitTarget() override;
};

// The lightning from one car to another.
class TeslaLinkEffect : public SimpleCachedObject
{
public:
    Ref<Bolt> bolt;
    float _effectLifeTime = 0.2f; // seconds
    void SetEffectAnchors(Object& from, Object& to);

private:
    Routine LinkEffect();
};
