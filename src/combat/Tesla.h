#pragma once
#include "combat/ObjectCacheBullet.h"

class Bolt;
class DamagerRootNode;

// Ball lightning. When it hits, it jumps to all other opponents nearby with a quarter of its damage.
class Tesla : public ObjectCacheBullet
{
public:
    // A single jump: shows the effect, and damages `health` unless it is null.
    static void SendTeslaSplashDamage(Object& from, Object& to, DamagerRootNode* health, int owner, float damage);

    struct Victim
    {
        Ref<Object> target; // null if there is no target in range
        int place = -1;     // index into PotentionalTargets
    };
    // For chains of several jumps, which no weapon uses: returns the nearest target for a bolt at `from`. `used` lists
    // the `place` of all targets that were already hit. A rebound can go in any direction, a shot only forward.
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
