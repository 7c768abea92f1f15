#include "combat/Tesla.h"

#include "app/Constants.h"
#include "combat/DamagerRootNode.h"
#include "combat/ObjectCache.h"
#include "engine/drawing/Bolt.h"
#include "round/Driver.h"
#include "round/OnlineRound.h"
#include "round/Participants.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"

static constexpr float JumpShare = 0.25f; // fraction of the projectile's damage that a jump does

void Tesla::LaunchSparkle()
{
    if (Object* muzzle = driverOwner->currentCar->locWeapon.Get())
        ObjectCache::TeslaCarSpark(*muzzle);
}

void Tesla::HitEffect()
{
    ObjectCache::TeslaExplosion(Owner().Position());
}

void Tesla::HitTarget()
{
    ObjectCacheBullet::HitTarget();
    CarScript* const shooter = driverOwner ? driverOwner->currentCar.Get() : nullptr;
    if (!shooter || !Damage::IsAppliedHere(shooter))
        return;
    const Ref<Object> center = target;
    for (Object* other : ObjectCacheBullet::PotentionalTargets(shooter->Owner()))
    {
        DamagerRootNode* const health = other->Get<DamagerRootNode>();
        if (!center || !health || other == &shooter->Owner() || center == other ||
            LengthSquared(other->Position() - center->Position()) > Constants::instance().TeslaDistance)
            continue;
        if (OnlineRound* online = OnlineRound::Now())
            online->SendTeslaSplashDamage(*center, *other, driverOwner->index, damageToAssign * JumpShare);
        SendTeslaSplashDamage(*center, *other, health, driverOwner->index, damageToAssign * JumpShare);
    }
}

Tesla::Victim Tesla::FindTarget(const Object& from, const CarScript& ownerCar, const std::vector<int>& used,
                                bool isRebound)
{
    const Constants& constants = Constants::instance();
    const int angle = isRebound ? 400 : 45; // degrees to each side; 400 is any direction
    float best = isRebound ? constants.TeslaDistance : constants.RocketDistance;
    Victim victim;
    const std::vector<Object*> candidates = PotentionalTargets(from);
    for (int place = 0; place < int(candidates.size()); ++place)
    {
        Object& candidate = *candidates[std::size_t(place)];
        const float distance = GetDistanceTo(from, candidate.Position(), angle);
        if (&candidate == &ownerCar.Owner() || std::ranges::count(used, place) || distance > best ||
            (victim.target && distance == best))
            continue;
        best = distance;
        victim = {candidate, place};
    }
    return victim;
}

void Tesla::SendTeslaSplashDamage(Object& from, Object& to, DamagerRootNode* health, int owner, float damage)
{
    ObjectCache::TeslaExplosion(to.Position());
    ObjectCache::TeslaLinkEffect(from, to);
    if (&to == RoundView::Now().Ball())
        RoundView::Now().KickBall(to.Position() - from.Position(), Participants::At(owner), 1);
    else if (health && Damage::IsAppliedHere(health->car()))
        Damage::SendDamage(damage, owner, *health, DamageType::tesla);
}

static Object& Anchor(Object& thing) // end of the lightning, above the ground if possible
{
    const CarScript* const car = thing.Get<CarScript>();
    return car && car->locWeapon ? *car->locWeapon : thing;
}

void TeslaLinkEffect::SetEffectAnchors(Object& from, Object& to)
{
    bolt->from = Anchor(from);
    bolt->to = Anchor(to);
    LogInfo("Link from ", from.Name(), " to ", to.Name());
    StartRoutine(LinkEffect());
}

Routine TeslaLinkEffect::LinkEffect()
{
    co_yield Seconds(_effectLifeTime);
    bolt->to = {};
    OCHide();
}

DESCRIBE(Tesla, ObjectCacheBullet);
DESCRIBE(TeslaLinkEffect, SimpleCachedObject, bolt, _effectLifeTime);
