#include "combat/PowerUpsManager.h"

#include "combat/BuffPowerUps.h"
#include "engine/core/Clock.h"
#include "profile/Library.h"
#include "vehicle/CarScript.h"

// ------------------------------------------------------------------------------------------------------------ one slot
void PowerUpsManager::PowerUp::InitWithData(const ShopPowerUp& item, int level)
{
    index = item.index;
    const PowerUpProfile profile = item.ProfileAtLevel(level);
    count = float(profile.count), maxCount = profile.count;
    cooldown = profile.cooldown;
}

std::string PowerUpsManager::PowerUp::TryFire(CarScript& car)
{
    if (car.isDestroyed || count <= 0 || delay > 0)
        return kUnavaible;
    --count;
    DropReload();
    return AbilityParams(car);
}

std::string PowerUpsManager::PowerUp::AbilityParams(CarScript&)
{
    return {};
}

void PowerUpsManager::PowerUp::Action(CarScript&, const std::vector<std::string>&) {}

void PowerUpsManager::PowerUp::DropReload()
{
    delay = cooldown - boosterBonus * cooldown;
}

void PowerUpsManager::PowerUp::Reload()
{
    count = std::min(count + 1, float(maxCount));
    ReloadEffect();
}

// The HUD's buttons show charges and cooldown once they are there.
void PowerUpsManager::PowerUp::ReloadEffect() {}
void PowerUpsManager::PowerUp::UpdateButtonFillState() {}

void PowerUpsManager::PowerUp::Update()
{
    if (delay > 0 && !waitEnd)
        delay -= Clock::FrameTime();
    UpdateButtonFillState();
}

// ------------------------------------------------------------------------------------------------------ all three of
// them Each kind has a class of its own; until they are there, a slot only counts.
std::unique_ptr<PowerUpsManager::PowerUp> PowerUpsManager::GetPowerUp(const ShopPowerUp& item, int level)
{
    std::unique_ptr<PowerUp> powerUp;
    if (item.typePU == PowerUpType::Buff && item.index == 0)
        powerUp = std::make_unique<AgresivNitro>();
    else
        powerUp = std::make_unique<PowerUp>();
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
        powerups[slot] = GetPowerUp(lists[slot]->at(std::size_t(powUpsIndexes[slot])), powUpsLevels[slot]);
        powerups[slot]->myDriver = &owner;
    }
}

void PowerUpsManager::Update()
{
    for (const auto& powerUp : powerups)
        powerUp->Update();
}

void PowerUpsManager::UpdateButtonsFillState()
{
    for (const auto& powerUp : powerups)
        powerUp->UpdateButtonFillState();
}

void PowerUpsManager::SetAbilButton(int slot, Ref<AbilityButtonGamma> button)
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
    return Truncate(powerUp.count) < powerUp.maxCount;
}

bool PowerUpsManager::IsCanUseAbility(int slot) const
{
    return powerups.at(std::size_t(slot))->count >= 1;
}
