#include "combat/ObjectCacheBullet.h"

#include "app/Constants.h"
#include "combat/DamagerRootNode.h"
#include "combat/ObjectCache.h"
#include "combat/PowerUpText.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Particles.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "profile/PlayerScript.h"
#include "round/Driver.h"
#include "round/Participants.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarServices.h"
#include <limits>

static constexpr float OutOfReach = std::numeric_limits<float>::max();
static constexpr float LongestFlight = 0.5f; // seconds
static constexpr float FadingTime = 1;       // seconds until the trail has faded

static float RoundTime()
{
    return RoundView::inGameTimeFloat();
}

// --- aiming

std::vector<Object*> ObjectCacheBullet::PotentionalTargets(const Object& from)
{
    std::vector<Object*> targets;
    const auto add = [&targets](const Driver* driver)
    {
        CarScript* const car = driver ? driver->currentCar.Get() : nullptr;
        if (car && !car->isDestroyed && car->Owner().Layer() != Constants::LayerInvul)
            targets.push_back(&car->Owner());
    };
    if (const RoundView& round = RoundView::Now(); round.IsRound())
    {
        const CarScript* const own = from.GetAbove<CarScript>();
        const Driver* const shooter = round.GetDriverByCar(own);
        for (const auto& driver : Participants::Now())
            if (!round.HasTeams() || (shooter && driver->teamIndex != shooter->teamIndex))
                add(driver.get());
    }
    else
        for (const Ref<Driver>& driver : CarServices::OpponentsOfAutonomousBot(from))
            add(driver.Get());
    if (Object* ball = RoundView::Now().Ball())
        targets.push_back(ball);
    return targets;
}

float ObjectCacheBullet::GetDistanceTo(const Object& from, Vector3 point, int angle)
{
    const Vector3 way = point - from.Position();
    return AngleBetween(way, from.Forward()) < float(angle) ? LengthSquared(way) : OutOfReach;
}

float ObjectCacheBullet::GetDistanceTo(const Object& from, Vector3 point)
{
    return GetDistanceTo(from, point, Constants::instance().RocketAngle);
}

// Returns true for the local player's car until the player has finished the tutorials and won a round of this type.
static bool IsSpared(const Object& car)
{
    const RoundView& round = RoundView::Now();
    if (!round.CountsHits() || !round.MyCar() || &round.MyCar()->Owner() != &car)
        return false;
    PlayerScriptCariera& cariera = PlayerScript::playerScript().cariera;
    return !cariera.CheckTutorial(PlayerScriptCariera::Tutorials::NewModes) ||
           cariera.GetGameTypeWins(round.GameType()) == 0;
}

ObjectCacheBullet::Aim ObjectCacheBullet::FindTarget(const Object& from, bool random, int angle)
{
    const Constants& constants = Constants::instance();
    float best = OutOfReach;
    std::vector<Object*> nearer; // each one closer than the one before
    for (Object* candidate : PotentionalTargets(from))
    {
        if (candidate == &from || IsSpared(*candidate))
            continue;
        const float distance = GetDistanceTo(from, candidate->Position(), angle);
        if (distance > constants.RocketDistance || distance >= best)
            continue;
        best = distance;
        nearer.push_back(candidate);
    }
    if (nearer.empty())
        return {};
    Object& target = random ? *nearer[std::size_t(Dice::Int(0, int(nearer.size())))] : *nearer.back();
    CarScript* const car = target.Get<CarScript>();
    const Driver* const driver = car ? car->GetDriver() : nullptr;
    const Body* const body = target.Get<Body>();
    return {
        target, driver ? driver->index : TARGET_BALL,
        TimeToHit(from.Position(), target.Position(), body ? body->Velocity() : Vector3(0), constants.RocketSpeed, 1)};
}

bool ObjectCacheBullet::IsOverFlight(Vector3 shooter, Vector3 target, Vector3 velocity, float speed, float time)
{
    const Vector3 there = target + velocity * time;
    const Vector3 bullet = shooter + Normalized(there - shooter) * speed * time;
    return Dot(there - bullet, there - shooter) < 0;
}

float ObjectCacheBullet::TimeToHit(Vector3 shooter, Vector3 target, Vector3 velocity, float speed, float longest)
{
    if (!IsOverFlight(shooter, target, velocity, speed, longest))
        return longest;
    float low = 0, high = longest;
    for (int i = 0; i < 5; ++i)
    {
        const float middle = (low + high) / 2;
        (IsOverFlight(shooter, target, velocity, speed, middle) ? high : low) = middle;
    }
    return (low + high) / 2;
}

// --- launch

void ObjectCacheBullet::OCShow()
{
    StopRoutines();
    Owner().SetActive(true);
    isBulletAlive = true;
    rocketModel->SetActive(true);
    if (fire)
        fire->PlayTree();
}

void ObjectCacheBullet::OCHide()
{
    if (fire)
        fire->StopTree();
    Owner().SetActive(false);
}

void ObjectCacheBullet::Launch(const std::string& text, const Object& from, float mostDamage)
{
    lifeTime = Constants::instance().RocketLifeTime;
    target = {};
    targetCar = {};
    const std::optional<FireUse> use = FireUse::Read(text);
    const CarScript* const shooter = driverOwner ? driverOwner->currentCar.Get() : nullptr;
    if (!use || !shooter)
        return OCHide();
    SetExplosionPush(use->push);
    damageToAssign = std::min(use->damage, mostDamage); // a remote client can send any value
    timeOfStart = RoundTime();
    timeForExplosion = std::min(use->hitTime, timeOfStart + LongestFlight);

    const Object& muzzle = shooter->locWeapon ? *shooter->locWeapon : shooter->Owner();
    Owner().SetPose(muzzle.Position(), muzzle.Rotation());
    positionOnStart = muzzle.Position();
    nonTargetNormal = from.Forward() * Constants::instance().RocketSpeed;
    FindLaunchTarget(use->target);
    LaunchSparkle();
}

static Vector3 Middle(const Object& target) // centre of a car, whose origin is on the ground
{
    return target.Position() + Up * 0.7f;
}

void ObjectCacheBullet::FindLaunchTarget(int index)
{
    if (index == TARGET_BALL)
        target = RoundView::Now().Ball();
    else if (const Driver* driver = Participants::At(index))
        targetCar = driver->currentCar;
    if (targetCar)
        target = targetCar->Owner();
    distanceOnStart = target ? Distance(positionOnStart, Middle(*target)) : 0;
}

void ObjectCacheBullet::SetExplosionPush(int code)
{
    const auto part = [code](int bit) { return (float(code >> bit & 255) / 256 - 0.5f) * 2; };
    explosPush = Vector3(part(0), part(8), part(16)) * PushPower();
}

float ObjectCacheBullet::PushPower() const
{
    return Constants::instance().RocketPushPower;
}

// --- flight

void ObjectCacheBullet::OnFrame()
{
    if (!isBulletAlive)
        return;
    if (target)
        return FlyToTarget();
    Owner().SetPosition(Owner().Position() + nonTargetNormal * Clock::FrameTime());
    lifeTime -= Clock::FrameTime();
    if (lifeTime <= 0)
        End();
}

// Follows the target's current position. The remaining distance depends only on the time.
void ObjectCacheBullet::FlyToTarget()
{
    if ((targetCar && targetCar->isDestroyed) || !RoundView::Now().IsPlay())
        return End(); // the target was killed by another hit, or play is over and the round clock has stopped
    const float length = timeForExplosion - timeOfStart;
    const float share = length > 0 ? Clamp01((RoundTime() - timeOfStart) / length) : 1;
    Owner().SetRotation(LookAlong(Middle(*target) - Owner().Position()));
    SetLerpPos(share);
    if (share < 1)
        return;
    HitTarget();
    End();
}

void ObjectCacheBullet::SetLerpPos(float share)
{
    if (!target)
        return;
    const Vector3 there = Middle(*target);
    Owner().SetPosition(there + Normalized(Owner().Position() - there) * ((1 - share) * distanceOnStart));
}

void ObjectCacheBullet::HitEffect()
{
    ObjectCache::Explosion(Owner().Position());
}

void ObjectCacheBullet::HitTarget()
{
    HitEffect();
    if (!targetCar)
        return RoundView::Now().KickBall(Owner().Position() - positionOnStart, driverOwner.Get(), FootballKickPower());
    if (!targetCar->GetDriver() || !Damage::IsAppliedHere(targetCar.Get()))
        return;
    if (DamagerRootNode* health = targetCar->GetRootNode())
        Damage::SendDamage(damageToAssign, driverOwner ? driverOwner->index : -1, *health, MyDamageType());
    ExplosionPush();
}

void ObjectCacheBullet::ExplosionPush()
{
    targetCar->cachedRigidBody()->Add(explosPush, Push::Velocity);
}

void ObjectCacheBullet::End()
{
    isBulletAlive = false; // set before the routine ends, so that the projectile hits only once
    StartRoutine(PostHitWait());
}

Routine ObjectCacheBullet::PostHitWait()
{
    DetachParticles();
    co_yield Seconds(FadingTime);
    OCHide();
}

void ObjectCacheBullet::DetachParticles()
{
    SetLerpPos(1);
    rocketModel->SetActive(false);
    if (fire)
        fire->StopTree();
}

// --- rocket

ObjectCacheBullet::Aim Rocket::FindTarget(const Object& from)
{
    return ObjectCacheBullet::FindTarget(from, false, Constants::instance().RocketAngle);
}

void Rocket::LaunchSparkle()
{
    if (Object* muzzle = driverOwner->currentCar->locWeapon.Get())
        ObjectCache::RocketCarSpark(*muzzle);
}

DESCRIBE(ObjectCacheBullet, ObjectCacheNetItem, rocketModel, fire);
DESCRIBE(Rocket, ObjectCacheBullet);
