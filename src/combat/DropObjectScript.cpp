#include "combat/DropObjectScript.h"

#include "app/Constants.h"
#include "combat/DamagerRootNode.h"
#include "combat/Debuffs.h"
#include "combat/InvulCar.h"
#include "combat/MassiveExplosion.h"
#include "combat/ObjectCache.h"
#include "combat/ObjectCacheBullet.h"
#include "combat/PowerUpsManager.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Model.h"
#include "engine/drawing/Particles.h"
#include "engine/interface/Image.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contact.h"
#include "engine/physics/Physics.h"
#include "engine/sound/AudioSource.h"
#include "round/Driver.h"
#include "round/OnlineRound.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarSoundsManager.h"

// Mines and puddles don't arm themselves while their owner is closer than this. Squared distances, m².
static constexpr float MineDistanceSquared = 17, PuddleDistanceSquared = 15;
static constexpr float ShortestWait = 0.4f; // seconds; no mine arms itself earlier

// --- common behaviour

void DropObjectScript::OCShow()
{
    StopRoutines();
    isArmed = false;
    Owner().SetActive(true);
    Owner().SetLayer(Constants::LayerInvul);
    EnabledLifeTime();
}

void DropObjectScript::OCHide()
{
    isArmed = false;
    Owner().SetLayer(Constants::LayerInvul);
    Owner().SetActive(false);
}

void DropObjectScript::WakeUp()
{
    StartRoutine(PostWakeUp());
}

Routine DropObjectScript::PostWakeUp()
{
    isArmed = true;
    co_yield Seconds(lifeTime);
    EndOfLife();
}

void DropObjectScript::EndOfLife()
{
    isArmed = false;
    SetAutohideTime(1);
}

bool DropObjectScript::IsOwnerWithin(float squared) const
{
    const CarScript* const car = ownerDriver ? ownerDriver->currentCar.Get() : nullptr;
    return car && LengthSquared(car->Owner().Position() - Owner().Position()) < squared;
}

void DropObjectScript::OnTriggerEntered(const Trigger& entry)
{
    if (!isArmed || !entry.body)
        return;
    Object& other = entry.body->Owner();
    const DamagerRootNode* const health = other.Get<DamagerRootNode>();
    if (CarScript* car = health ? health->car() : nullptr; car && !car->isDestroyed)
    {
        const RoundView& round = RoundView::Now();
        // In lessons, players learn to drop mines, not to avoid them.
        const bool isPupil = round.isTutorialRound() && round.MyCar() == car;
        if (!isPupil && Damage::IsAppliedHere(car))
            CarEntered(*car);
    }
    else if (&other == RoundView::Now().Ball())
        FootBallMine(other);
}

// --- mines

void MineScript::OCBorn()
{
    DropObjectScript::OCBorn();
    ShowArmed(false);
}

void MineScript::ShowArmed(bool on) const
{
    Particles* const light = mainObject ? mainObject->GetBelow<Particles>(true) : nullptr;
    if (light)
        on ? light->Play() : light->Stop();
}

void MineScript::WakeUp()
{
    constexpr float reach = 1000;
    RayHit ground;
    const bool isFalling =
        Physics::Ray(Owner().Position() + Up * 0.1f, -Up, reach, LayersOf(Constants::LayerTerrain), ground);
    positionYspeed = isFalling ? 0.f : -1.f;
    positionYtarget = ground.position.y;
    ShowArmed(false);
    StartRoutine(WaitForActivate());
}

Routine MineScript::WaitForActivate()
{
    for (float wait = ShortestWait; Fall() || wait >= 0 || IsOwnerWithin(MineDistanceSquared); co_yield NextFrame())
        wait -= Clock::FrameTime();
    MineWakeUp();
}

bool MineScript::Fall()
{
    if (positionYspeed < 0)
        return false;
    positionYspeed += Clock::FrameTime() * 9.8f;
    Vector3 place = Owner().Position();
    place.y -= positionYspeed * Clock::FrameTime();
    const bool isFalling = place.y >= positionYtarget;
    place.y = std::max(place.y, positionYtarget);
    Owner().SetPosition(place);
    return isFalling;
}

void MineScript::MineWakeUp()
{
    Owner().SetLayer(Constants::LayerExplosions);
    ShowArmed(true);
    if (AudioSource* sound = Owner().Get<AudioSource>())
        sound->PlayOnce("mine_arm");
    DropObjectScript::WakeUp();
}

void MineScript::EndOfLife()
{
    ShowArmed(false);
    DropObjectScript::EndOfLife();
}

void MineScript::CarEntered(CarScript& car)
{
    CarEnteredEffect(car);
    if (OnlineRound* online = OnlineRound::Now())
        online->SendDropObjectEnterCar(car, *this);
}

void MineScript::CarEnteredEffect(CarScript& car)
{
    if (!Owner().IsActive()) // already exploded: two cars can hit it at once, and both devices report it
        return;
    constexpr float rangeSquared = 100; // m²; a car further away means that the ball triggered the mine
    if (LengthSquared(car.Owner().Position() - Owner().Position()) > rangeSquared)
        return CarEnteredActions(nullptr);
    CarEnteredActions(&car);
    const RoundView& round = RoundView::Now();
    if (const Driver* victim = electric && round.CountsHits() ? round.GetDriverByCar(&car) : nullptr)
    {
        for (const auto& powerUp : victim->powerups->powerups)
            powerUp->DropReload();
        if (car.localAudio)
            car.localAudio->Say("emp");
    }
}

void MineScript::CarEnteredActions(CarScript* car)
{
    MineExplosionEffect();
    if (car)
        for (DamagerRootNode* health : GetTargets(*car))
            if (Damage::IsAppliedHere(health->car())) // other devices damage their own cars
                DamageCar(*health);
    StopRoutines();
    OCHide();
}

void MineScript::MineExplosionEffect()
{
    electric ? ObjectCache::TeslaExplosion(Owner().Position()) : ObjectCache::Explosion(Owner().Position());
    CreateCrator();
}

void MineScript::CreateCrator() const
{
    MassiveExplosion::CreateCrator(craterObject.Get(), Owner().Position() + Up * 0.5f);
}

std::vector<DamagerRootNode*> MineScript::GetTargets(CarScript& first) const
{
    return {first.GetRootNode()};
}

void MineScript::DamageCar(DamagerRootNode& health) const
{
    const float power = Constants::instance().RocketPushPower;
    if (CarScript* car = health.car())
    {
        const Object& body = car->Owner();
        car->ExplosionPush(Up * power, (body.Right() * 0.25f + body.Forward() * (Dice::Float() - 0.5f)) * power);
    }
    Damage::SendDamage(damage, ownerDriver ? ownerDriver->index : -1, health, MyDamageType());
}

void MineScript::FootBallMine(Object& ball)
{
    OnlineRound* const online = OnlineRound::Now();
    if (online && online->HeroSlave()) // the device that simulates the ball decides
        return;
    RoundView::Now().KickBall(ball.Position() - Owner().Position(), ownerDriver.Get(), 1);
    CarEnteredActions(nullptr);
    if (const CarScript* own = RoundView::Now().MyCar(); online && own)
        online->SendDropObjectEnterCar(*own, *this);
}

void MineScript::ReciveNetMessage(const std::string& message)
{
    if (message == kBoom)
        CarEnteredActions(nullptr);
}

std::vector<DamagerRootNode*> MineScriptSplash::GetTargets(CarScript&) const
{
    std::vector<DamagerRootNode*> targets;
    const CarScript* const owner = ownerDriver ? ownerDriver->currentCar.Get() : nullptr;
    if (!owner)
        return targets;
    for (const Object* near : ObjectCacheBullet::PotentionalTargets(owner->Owner()))
    {
        DamagerRootNode* const health = near->Get<DamagerRootNode>();
        const CarScript* const car = health ? health->car() : nullptr;
        if (car && !(car->invul && car->invul->isOnInvul) &&
            LengthSquared(near->Position() - Owner().Position()) < Constants::instance().mineSplashAreaSizeSQR)
            targets.push_back(health);
    }
    return targets;
}

void MineScriptSplash::MineExplosionEffect()
{
    ObjectCache::ExplosionMineSplash(Owner().Position());
    CreateCrator();
}

// --- puddles

void PuddleDropScript::WakeUp()
{
    StartRoutine(WaitForActivate());
}

Routine PuddleDropScript::WaitForActivate()
{
    while (IsOwnerWithin(PuddleDistanceSquared))
        co_yield Seconds(0.1f);
    Owner().SetLayer(Constants::LayerWheels);
    DropObjectScript::WakeUp();
}

void PuddleDropScript::OCHide()
{
    Owner().Destroy(); // puddles aren't pooled
}

void OilPuddleScript::CarEntered(CarScript& car)
{
    car.OilEffect(timerEffect);
}

void SlowPuddleScript::CarEntered(CarScript& car)
{
    car.Owner().Add<SlowPuddleDebuffScript>().time = timerEffect;
}

// --- shield

void ShieldPuddleScript::OCShow()
{
    DropObjectScript::OCShow();
    shield->SetActive(true);
}

// The power-up sets the owner and lifetime after this object has been shown, so start a frame later.
void ShieldPuddleScript::EnabledLifeTime()
{
    StartRoutine(StartLife());
}

Routine ShieldPuddleScript::StartLife()
{
    co_yield NextFrame();
    WakeUp();
}

void ShieldPuddleScript::OnLateFrame()
{
    if (car)
        Owner().SetPosition(car->Position());
}

void ShieldPuddleScript::SetFillAmount(float share)
{
    if (showTime)
        showTime->fill = share;
}

void ShieldPuddleScript::EndOfSHield()
{
    StopRoutines(); // otherwise EndOfLife would play the end of the effect a second time
    shield->SetActive(false);
    FadeWithin(1);
}

void ShieldPuddleScript::StartEffecr()
{
    if (flash.IsRunning())
        return;
    if (AudioSource* sound = Owner().Get<AudioSource>())
        sound->PlayOnce("shield_hit");
    flash = StartRoutine(Flash());
}

Routine ShieldPuddleScript::Flash()
{
    Material& look = shield->Get<Model>()->OwnMaterial();
    look.alpha = 0.7f;
    co_yield Seconds(0.15f);
    look.alpha = Material::Find("Shield")->alpha;
}

void ShieldPuddleScript::EndOfLife()
{
    FadeWithin(0.3f);
}

void ShieldPuddleScript::FadeWithin(float seconds)
{
    isArmed = false;
    Release();
    if (finishSound)
        finishSound->Play();
    SetAutohideTime(seconds);
}

void ShieldPuddleScript::OCHide()
{
    DropObjectScript::OCHide();
    Release();
}

void ShieldPuddleScript::Release()
{
    if (!car)
        return;
    if (DamagerRootNode* health = car->Get<DamagerRootNode>())
        health->DisableArmorBonus();
    if (ownerDriver && ownerDriver->powerups)
        ownerDriver->powerups->powerups[int(PowerUpType::Buff)]->waitEnd = false;
}

DESCRIBE(DropObjectScript, ObjectCacheNetItem, mainObject);
DESCRIBE(MineScript, DropObjectScript, craterObject);
DESCRIBE(MineScriptSplash, MineScript);
DESCRIBE(PuddleDropScript, DropObjectScript);
DESCRIBE(OilPuddleScript, PuddleDropScript);
DESCRIBE(SlowPuddleScript, PuddleDropScript);
DESCRIBE(ShieldPuddleScript, DropObjectScript, shield, finishSound, showTime);
