#include "combat/BuffPowerUps.h"

#include "app/Constants.h"
#include "combat/DamagerRootNode.h"
#include "combat/DropObjectScript.h"
#include "combat/InvulCar.h"
#include "combat/ObjectCache.h"
#include "engine/core/Templates.h"
#include "engine/drawing/Model.h"
#include "engine/physics/Body.h"
#include "framework/core/TimeInfo.h"
#include "profile/Library.h"
#include "profile/MissionManager.h"
#include "round/Driver.h"
#include "round/OnlineRound.h"
#include "round/RoundView.h"
#include "vehicle/CameraCar.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarSoundsManager.h"
#include "vehicle/WheelPower.h"
#include <charconv>

// Counts the use for missions: only by the local player, and not in online rounds.
static void CountUse(const CarScript& car, std::string_view event)
{
    if (!OnlineRound::Now() && RoundView::Now().MyCar() == &car)
        MissionManager::instance().AddEventAction(event, 1);
}

// --- nitro

void PowerUpsManager::AgresivNitro::InitWithData(const ShopPowerUp& item, int level)
{
    PowerUp::InitWithData(item, level);
    NitroPower = item.ProfileAtLevel(level).ability;
}

void PowerUpsManager::AgresivNitro::Action(CarScript& car, const std::vector<std::string>&)
{
    CountUse(car, MissionManager::kUseNitro);
    AddEffects::ApplyNitro(car, NitroPower);
}

void PowerUpsManager::AddEffects::ApplyNitro(CarScript& car, float power)
{
    car.cachedRigidBody()->Add(car.Owner().Forward() * power, Push::Velocity);
    car.AddNitro(Constants::instance().PowerUpNitroTime);
    if (car.localAudio)
        car.localAudio->InstantSoundChange();
    car.NitroParticles(true);
    car.ForceStopDrift();
    ObjectCache::NitroEffect(car.Owner().Position(), car.Owner());
}

// --- lasting effects

std::string PowerUpsManager::PowerUpContinous::AbilityParams(CarScript&)
{
    return OnlineRound::Now() ? Join(Vek::TimeInfo::GlobalTimestamp()) : "0";
}

float PowerUpsManager::PowerUpContinous::StringParamToTimeShift(const std::string& text)
{
    std::int64_t began = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), began);
    if (!OnlineRound::Now() || error != std::errc() || end != text.data() + text.size())
        return 0;
    return float(Vek::TimeInfo::GlobalTimestamp() - began) / 1000;
}

// --- shield

void PowerUpsManager::Shield::InitWithData(const ShopPowerUp& item, int level)
{
    PowerUp::InitWithData(item, level);
    life = item.ProfileAtLevel(level).ability;
}

void PowerUpsManager::Shield::Action(CarScript& car, const std::vector<std::string>& texts)
{
    Object* const effect = ObjectCache::ShieldEffect(car.Owner().Position());
    CountUse(car, MissionManager::kUseShield);
    if (!effect)
        return;
    shield = effect->Get<ShieldPuddleScript>();
    shieldTimer = life - StringParamToTimeShift(texts.at(0));
    shield->SetOwner(car.GetDriver());
    shield->car = car.Owner();
    shield->lifeTime = life;
    if (DamagerRootNode* health = car.GetRootNode())
    {
        health->armorBonusTime = true;
        health->shieldEffect = shield;
    }
    waitEnd = true;
}

void PowerUpsManager::Shield::ActionBreak()
{
    PowerUp::ActionBreak();
    if (shield)
        std::exchange(shield, {})->OCHide();
}

void PowerUpsManager::Shield::Update()
{
    PowerUp::Update();
    if (!shield)
        return;
    shieldTimer -= Clock::FrameTime();
    shield->SetFillAmount(Clamp01(shieldTimer / life));
    if (shieldTimer > 0)
        return;
    waitEnd = false;
    std::exchange(shield, {})->EndOfSHield();
}

// --- teleport

void PowerUpsManager::Teleport::Action(CarScript& car, const std::vector<std::string>&)
{
    const Driver* const driver = car.GetDriver();
    const Object* const place = driver ? RoundView::Now().PlaceOf(*driver) : nullptr;
    if (!place)
        return;
    const auto flash = [&car]
    { Copy(Template(Library::instance().teleportEffectPrefab), car.Owner().Position(), NoTurn); };
    flash();
    car.Owner().SetPosition(place->Position());
    CameraCar::JumpAfter(car);
    car.LeaveWater();
    for (const Ref<WheelPower>& wheel : car.Wheels)
        if (wheel)
            wheel->isRespawned = true; // otherwise the wheels would treat the jump as a slide
    flash();
}

// --- stealth

void PowerUpsManager::NitroWithInvul::InitWithData(const ShopPowerUp& item, int level)
{
    PowerUp::InitWithData(item, level);
    NitroPower = item.ProfileAtLevel(level).ability;
}

void PowerUpsManager::NitroWithInvul::Action(CarScript& car, const std::vector<std::string>& texts)
{
    CountUse(car, MissionManager::kUseStealth);
    if (car.invul && car.invul->IsOn()) // deliveries disable this component
    {
        car.invul->StartInvul(Constants::instance().PowerUpNitroTime - StringParamToTimeShift(texts.at(0)),
                              InvulCar::Effect::Stealth);
        car.myEffectObject = ObjectCache::NitroIvul(car.Owner());
        if (NitroInvul* veil = car.myEffectObject ? car.myEffectObject->Get<NitroInvul>() : nullptr)
        {
            veil->Wrap(car);
            veil->powerUpToReload = this;
            waitEnd = true;
        }
    }
    AddEffects::ApplyNitro(car, NitroPower);
}

void NitroInvul::Wrap(const CarScript& car)
{
    if (const Object* shell = car.Owner().Find("bodyRotPoint/shell"))
        ghost->SetMesh(shell->Get<Model>()->mesh);
    ghost->material = RoundView::Now().MyCar() == &car ? "StealthOwn" : "Stealth";
}

void NitroInvul::OCShow()
{
    Owner().SetActive(true);
}

void NitroInvul::OCHide()
{
    Owner().SetActive(false);
    Owner().SetParent(&ObjectCache::instance().Owner());
    const Ref<PowerUpsManager::PowerUp> powerUp = std::exchange(powerUpToReload, {});
    if (!powerUp)
        return;
    powerUp->waitEnd = false;
    if (const CarScript* car = powerUp->myDriver->currentCar.Get(); car && car->localAudio)
        car->localAudio->Say("stealth_end");
}

DESCRIBE(NitroInvul, ObjectCacheNetItem, ghost);
