#include "combat/FirePowerUps.h"

#include "combat/DamagerRootNode.h"
#include "combat/GatlingGunFire.h"
#include "combat/ObjectCache.h"
#include "combat/PowerUpText.h"
#include "engine/core/Clock.h"
#include "engine/drawing/Model.h"
#include "engine/maths/Dice.h"
#include "round/Driver.h"
#include "round/OnlineRound.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarSoundsManager.h"

// --- common to all weapons

void PowerUpsManager::PowerUpFire::InitWithData(const ShopPowerUp& item, int level)
{
    PowerUp::InitWithData(item, level);
    damage = item.ProfileAtLevel(level).ability;
}

float PowerUpsManager::PowerUpFire::CalculateDamageToSend(float amount) const
{
    return myDriver ? amount * (1 + float(myDriver->GetPerkValue(Perk::BonusType::BonusFireDamage)) / 100) : amount;
}

ObjectCacheBullet::Aim PowerUpsManager::PowerUpFire::FindTarget(const CarScript& car) const
{
    return Rocket::FindTarget(car.Owner());
}

std::string PowerUpsManager::PowerUpFire::AbilityParams(CarScript& car)
{
    const ObjectCacheBullet::Aim aim = FindTarget(car);
    FireUse use;
    use.target = aim.index;
    use.push = Dice::Int(0, 1 << 24);
    use.damage = aim.target && aim.target->Get<DamagerRootNode>() ? CalculateDamageToSend(damage) : 0;
    use.hitTime = aim.time + RoundView::inGameTimeFloat() + TimeShift();
    return use.Text();
}

void PowerUpsManager::PowerUpFire::Launch(Object* bullet, CarScript& car, const std::string& text) const
{
    ObjectCacheBullet* const flying = bullet ? bullet->Get<ObjectCacheBullet>() : nullptr;
    if (!flying)
        return;
    flying->driverOwner = car.GetDriver();
    flying->Launch(text, car.Owner(), CalculateDamageToSend(damage));
}

static Vector3 Muzzle(const CarScript& car)
{
    return car.locWeapon ? car.locWeapon->Position() : car.Owner().Position() + Up;
}

void PowerUpsManager::RocketAbil::Action(CarScript& car, const std::vector<std::string>& texts)
{
    Launch(ObjectCache::Rocket(Muzzle(car)), car, texts.at(0));
}

void PowerUpsManager::TeslaAbil::Action(CarScript& car, const std::vector<std::string>& texts)
{
    Launch(ObjectCache::Tesla(Muzzle(car)), car, texts.at(0));
}

// --- gatling gun

ObjectCacheBullet::Aim PowerUpsManager::GatlingGun::FindTarget(const CarScript& car) const
{
    return GatlingGunFire::FindTarget(car.Owner());
}

void PowerUpsManager::GatlingGun::Action(CarScript&, const std::vector<std::string>&)
{
    waitEnd = true;
    StartGatlingFire();
}

void PowerUpsManager::GatlingGun::StartGatlingFire()
{
    _isOnFireMode = true;
    _shootCount = SHOOT_ARRAY_COUNT;
    _curTime = 0;
    SpinBarrels(true);
}

void PowerUpsManager::GatlingGun::Update()
{
    PowerUp::Update();
    CarScript* const car = myDriver ? myDriver->currentCar.Get() : nullptr;
    if (!car)
        return;
    if (_isOnFireMode && (_curTime -= Clock::FrameTime()) <= 0)
        Volley(*car);
    while (!shootsList.empty() && shootsList.front().launchTime <= Clock::Now())
    {
        LaunchGatling(shootsList.front().param);
        shootsList.pop_front();
    }
}

void PowerUpsManager::GatlingGun::LaunchGatling(const std::string& text) const
{
    CarScript& car = *myDriver->currentCar;
    Launch(ObjectCache::Gatling(car.Owner().Position() + Up), car, text);
}

void PowerUpsManager::GatlingGun::Volley(CarScript& car)
{
    _curTime += SHOOT_DELTHA_TIME;
    std::vector<std::string> texts;
    for (int i = 0; i < SHOOT_PER_ARRAY_COUNT; ++i)
    {
        timeShiftValue = float(i) * SHOOT_DELTHA_TIME / SHOOT_PER_ARRAY_COUNT;
        texts.push_back(AbilityParams(car));
    }
    if (OnlineRound* online = OnlineRound::Now())
        online->SendPowerUpUse(car, int(PowerUpType::Fire), texts);
    AddShoots(texts);
    if (--_shootCount > 0)
        return;
    _isOnFireMode = waitEnd = false;
    SpinBarrels(false);
}

void PowerUpsManager::GatlingGun::AddShoots(const std::vector<std::string>& texts)
{
    for (std::size_t i = 0; i < std::min(texts.size(), std::size_t(SHOOT_PER_ARRAY_COUNT)); ++i)
        shootsList.push_back({texts[i], Clock::Now() + double(i) * SHOOT_DELTHA_TIME / SHOOT_PER_ARRAY_COUNT});
}

void PowerUpsManager::GatlingGun::ActionFromWeb(CarScript&, const std::vector<std::string>& texts)
{
    AddShoots(texts);
}

void PowerUpsManager::GatlingGun::ActionBreak()
{
    PowerUp::ActionBreak();
    _isOnFireMode = false;
    shootsList.clear();
    SpinBarrels(false);
}

void PowerUpsManager::GatlingGun::SpinBarrels(bool on) const
{
    const CarScript* const car = myDriver ? myDriver->currentCar.Get() : nullptr;
    const Object* const weapon = car && car->locWeapon ? car->locWeapon->Parent() : nullptr;
    if (Model* barrels = weapon ? weapon->Get<Model>() : nullptr)
        barrels->spin = on ? 1 : 0;
}

void PowerUpsManager::Gudok::Action(CarScript& car, const std::vector<std::string>&)
{
    RoundView::Now().BlowHorn(car);
}
