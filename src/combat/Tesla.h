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
