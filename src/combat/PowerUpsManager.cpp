#include "combat/PowerUpsManager.h"

#include "combat/BuffPowerUps.h"
#include "combat/DamagerRootNode.h"
#include "combat/DropPowerUps.h"
#include "combat/FirePowerUps.h"
#include "combat/PowerUpDial.h"
#include "engine/core/Clock.h"
#include "profile/Library.h"
#include "round/Driver.h"
#include "round/OnlineRound.h"
#include "round/RoundView.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarSoundsManager.h"
#include <span>

// --- single power-up
void PowerUpsManager::PowerUp::InitWithData(const ShopPowerUp& item, int level)
{
    index = item.index;
    icon = item.shopIcon();
    const PowerUpProfile profile = item.ProfileAtLevel(level);
    count = maxCount = profile.count;
    cooldown = profile.cooldown;
}

std::string PowerUpsManager::PowerUp::TryFire(CarScript& car)
{
    const DamagerRootNode* const health = car.GetRootNode();
    if (car.isDestroyed || (health && health->IsDead()))
        return kUnavaible;
    if (count <= 0 || delay > 0)
    {
        if (!OnlineRound::Now() && !RoundView::Now().isTutorialRound())
            PlaySoundForPlayer("power_empty");
        if (button)
            button->Refuse();
        return kUnavaible;
    }
    --count;
    DropReload();
    return AbilityParams(car);
}

std::string PowerUpsManager::PowerUp::AbilityParams(CarScript&)
{
    return {};
}

void PowerUpsManager::PowerUp::Action(CarScript&, const std::vector<std::string>&) {}

void PowerUpsManager::PowerUp::PlaySoundForPlayer(const char* sound) const
{
    const CarScript* const car = myDriver ? myDriver->currentCar.Get() : nullptr;
    if (car && car->localAudio && RoundView::Now().MyCar() == car)
        car->localAudio->Say(sound);
}

void PowerUpsManager::PowerUp::DropReload()
{
    delay = cooldown - boosterBonus * cooldown;
    if (button)
        button->SetCount(count);
}

void PowerUpsManager::PowerUp::Reload()
{
    count = std::min(count + 1, maxCount);
    ReloadEffect();
}

void PowerUpsManager::PowerUp::ReloadEffect()
{
    if (!button)
        return;
    button->SetCount(count);
    button->Click();
}

void PowerUpsManager::PowerUp::UpdateButtonFillState()
{
    if (button)
        button->SetReloadState(count <= 0 ? 0 : delay <= 0 ? 1 : Clamp01(1 - delay / cooldown));
}

void PowerUpsManager::PowerUp::Update()
{
    if (delay > 0 && !waitEnd && (delay -= Clock::FrameTime()) <= 0 && count > 0)
        PlaySoundForPlayer("power_ready");
    UpdateButtonFillState();
}

// --- all three slots
namespace
{
using Manager = PowerUpsManager;
using Maker = std::unique_ptr<Manager::PowerUp> (*)();
template <class Kind>
std::unique_ptr<Manager::PowerUp> New()
{
    return std::make_unique<Kind>();
}

// In the order of the shop's lists. Items beyond the end use the last type.
constexpr Maker Fired[] = {New<Manager::RocketAbil>, New<Manager::TeslaAbil>, New<Manager::GatlingGun>,
                           New<Manager::Gudok>};
constexpr Maker Dropped[] = {New<Manager::MineCommon>, New<Manager::OilPuddle>, New<Manager::SlowPuddle>,
                             New<Manager::Splash>,     New<Manager::RageAbil>,  New<Manager::MineEMP>,
                             New<Manager::MineSplash>, New<Manager::MineEMP>};
constexpr Maker Helping[] = {New<Manager::AgresivNitro>, New<Manager::Shield>, New<Manager::Teleport>,
                             New<Manager::RageAbil>, New<Manager::NitroWithInvul>};
}

std::unique_ptr<PowerUpsManager::PowerUp> PowerUpsManager::GetPowerUp(const ShopPowerUp& item, int level)
{
    const std::span<const Maker> lists[] = {Fired, Dropped, Helping};
    const std::span<const Maker> kinds = lists[int(item.typePU)];
    std::unique_ptr<PowerUp> powerUp = kinds[std::min(std::size_t(item.index), kinds.size() - 1)]();
    powerUp->InitWithData(item, level);
    return powerUp;
}

PowerUpsManager::PowerUpsManager(int fire, int drop, int buff, int fireLevel, int dropLevel, int buffLevel,
                                 Driver& owner)
    : powUpsIndexes{fire, drop, buff}, powUpsLevels{fireLevel, dropLevel, buffLevel}
{
    ClearPowerUps(owner);
}

PowerUpsManager::~PowerUpsManager() = default;

void PowerUpsManager::ClearPowerUps(Driver& owner)
{
    Library& library = Library::instance();
    const std::vector<ShopPowerUp>* const lists[] = {&library.shop_PowerUpFire, &library.shop_PowerUpDrop,
                                                     &library.shop_PowerUpBuff};
    for (std::size_t slot = 0; slot < Count; ++slot)
    {
        const int index = powUpsIndexes[slot]; // remote players might have items that this version doesn't know
        const bool isKnown = index >= 0 && index < int(lists[slot]->size());
        powerups[slot] = GetPowerUp(lists[slot]->at(isKnown ? std::size_t(index) : 0), powUpsLevels[slot]);
        powerups[slot]->myDriver = &owner;
    }
}

void PowerUpsManager::Update()
{
    for (const auto& powerUp : powerups)
        powerUp->Update();
}

void PowerUpsManager::RefreshReload()
{
    for (const auto& powerUp : powerups)
        powerUp->delay = powerUp->cooldown;
}

void PowerUpsManager::UpdateButtonsFillState()
{
    for (const auto& powerUp : powerups)
        powerUp->UpdateButtonFillState();
}

void PowerUpsManager::SetAbilButton(int slot, Ref<PowerUpDial> button)
{
    powerups.at(std::size_t(slot))->button = button;
    powerups[std::size_t(slot)]->ReloadEffect();
}

void PowerUpsManager::ReloadAbility(int slot)
{
    powerups.at(std::size_t(slot))->Reload();
}

void PowerUpsManager::ReloadAbilityToMax(int slot)
{
    while (IsCanReload(slot))
        ReloadAbility(slot);
}

bool PowerUpsManager::IsCanReload(int slot) const
{
    const PowerUp& powerUp = *powerups.at(std::size_t(slot));
    return powerUp.count < powerUp.maxCount;
}

bool PowerUpsManager::IsCanUseAbility(int slot) const
{
    return powerups.at(std::size_t(slot))->count >= 1;
}
