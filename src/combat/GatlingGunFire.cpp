#include "combat/GatlingGunFire.h"

#include "app/Constants.h"
#include "combat/ObjectCache.h"
#include "engine/drawing/Trail.h"
#include "round/Driver.h"
#include "vehicle/CarScript.h"

ObjectCacheBullet::Aim GatlingGunFire::FindTarget(const Object& from)
{
    return ObjectCacheBullet::FindTarget(from, true, Constants::instance().GultingFireAngle);
}

void GatlingGunFire::OCBorn()
{
    ObjectCacheBullet::OCBorn();
    trail = Owner().GetBelow<Trail>(true);
}

void GatlingGunFire::OCShow()
{
    isFirstFrameWas = false;
    ObjectCacheBullet::OCShow();
    if (!trail)
        return;
    trail->SetEmission(true);
    trail->Clear();
}

void GatlingGunFire::OnFrame()
{
    ObjectCacheBullet::OnFrame();
    isFirstFrameWas = true;
}

float GatlingGunFire::PushPower() const
{
    return Constants::instance().GatlingPushPower;
}

void GatlingGunFire::LaunchSparkle()
{
    if (Object* muzzle = driverOwner->currentCar->locWeapon.Get())
        ObjectCache::GatlingCarSpark(*muzzle);
}

void GatlingGunFire::HitEffect()
{
    ObjectCache::GatlingEffect(Owner());
}

void GatlingGunFire::HitTarget()
{
    ObjectCacheBullet::HitTarget();
    if (!isFirstFrameWas && trail && target) // hit in its first frame, before the trail was drawn
        trail->Draw(positionOnStart, target->Position());
}

void GatlingGunFire::DetachParticles()
{
    StartRoutine(EndOfTrail());
}

Routine GatlingGunFire::EndOfTrail()
{
    co_yield NextFrame(); // the trail has to reach the target first
    ObjectCacheBullet::DetachParticles();
    co_yield NextFrame();
    if (trail)
        trail->SetEmission(false);
}

DESCRIBE(GatlingGunFire, ObjectCacheBullet);
