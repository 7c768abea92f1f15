#pragma once
#include "combat/ObjectCacheBullet.h"

class Trail;

// Bullet of the gatling gun. Each of the ten bullets in a burst is aimed at a random target in a narrow cone.
class GatlingGunFire : public ObjectCacheBullet
{
public:
    static Aim FindTarget(const Object& from);
    DamageType MyDamageType() const override { return DamageType::gatling; }
    void OCBorn() override;
    void OCShow() override;

private:
    void OnFrame() override;
    float PushPower() const override;
    float FootballKickPower() const override { return 0.25f; }
    void LaunchSparkle() override;
    void HitEffect() override;
    void HitTarget() override;
    void DetachParticles() override;
    Routine EndOfTrail();
    Ref<Trail> trail;
    bool isFirstFrameWas = false;
};
