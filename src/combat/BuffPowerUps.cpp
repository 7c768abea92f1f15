#include "combat/BuffPowerUps.h"

#include "app/Constants.h"
#include "combat/CombatNeighbours.h"
#include "combat/ObjectCache.h"
#include "engine/physics/Body.h"
#include "modes/RoundView.h"
#include "profile/MissionManager.h"
#include "vehicle/CarScript.h"
#include "vehicle/CarSoundsManager.h"

static void CountUse(const CarScript& car, std::string_view event) // for the player's missions
{
    if (!CombatNeighbours::IsOnline() && RoundView::Now().MyCar() == &car)
        MissionManager::instance().AddEventAction(event, 1);
}

void PowerUpsManager::AgresivNitro::InitWithData(const ShopPowerUp& item, int level)
{
    PowerUp::InitWithData(item, level);
    NitroPower = item.ProfileAtLevel(level).ability;
}

void PowerUpsManager::AgresivNitro::Action(CarScript& car, const std::vector<std::string>&)
{
    CountUse(car, MissionManager::kUseNitro);
    ApplyNitro(car, NitroPower);
}

void PowerUpsManager::AgresivNitro::ApplyNitro(CarScript& car, float power)
{
    car.cachedRigidBody()->Add(car.Owner().Forward() * power, Push::Velocity);
    car.AddNitro(Constants::instance().PowerUpNitroTime);
    if (car.localAudio)
        car.localAudio->InstantSoundChange();
    car.NitroParticles(true);
    car.ForceStopDrift();
    ObjectCache::NitroEffect(car.Owner().Position(), car.Owner());
}
