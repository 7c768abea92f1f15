// When bots use their weapons.
#include "ai/AI_Deathmatch.h"
#include "app/Constants.h"
#include "combat/DropPowerUps.h"
#include "combat/ObjectCacheBullet.h"
#include "combat/PowerUpsManager.h"
#include "engine/core/Clock.h"
#include "engine/maths/Dice.h"
#include "engine/physics/Body.h"
#include "modes/GameMissionController.h"
#include "profile/ShopItemObj.h"
#include "vehicle/CarScript.h"

void AI_Deathmatch::CheckAbilitysUse()
{
    if (abilityDumpTime > 0)
    {
        abilityDumpTime -= Clock::FrameTime() * Clock::Scale();
        return;
    }
    abilityDumpTime = Dice::Float() * timeAbilitysUse + 0.1f;

    CarScript& mine = *car();
    const Driver* const me = mine.GetDriver();
    if (me && missionController && missionController->IsDriverFinished(me->index))
        return;
    carBodys.clear();
    const std::vector<Object*> targets = ObjectCacheBullet::PotentionalTargets(mine.Owner()); // no wrecks, no teammates
    for (const Ref<Driver>& driver : GetPlayers())
        if (CarScript* other = driver ? driver->currentCar.Get() : nullptr;
            other && other != &mine && std::ranges::count(targets, &other->Owner()) > 0)
            carBodys.push_back(other);
    if (carBodys.empty())
        return;

    if (_isCanShoot && mine.IsCanUseAbility(int(PowerUpType::Fire)) && Dice::Float() < abilitysRandom && FindVictim())
        LaunchRocket();

    if (!_isCanDromMine || !mine.IsCanUseAbility(int(PowerUpType::Drop)))
        return;
    if (me &&
        dynamic_cast<const PowerUpsManager::Splash*>(me->powerups->powerups[std::size_t(PowerUpType::Drop)].get()))
    {
        const float reach = Constants::instance().RadiusSplash;
        if (std::ranges::any_of(carBodys, [&](const CarScript* other)
                                { return Distance(other->Owner().Position(), mine.Owner().Position()) < reach; }))
            LaunchMine();
        return;
    }
    constexpr float fast = 150; // squared speed, m²/s²
    if (Dice::Float() > 0.9f && LengthSquared(mine.cachedRigidBody()->Velocity()) > fast)
        LaunchMine();
}

// Bots fire at other bots whenever they can, but at humans only on every shootPlayerIgnoreCountMax-th opportunity.
CarScript* AI_Deathmatch::FindVictim()
{
    const CarScript& mine = *car();
    const Constants& constants = Constants::instance();
    const Vector3 myVelo = mine.cachedRigidBody()->Velocity();
    const int cone = Truncate(float(constants.RocketAngle) * aimWidth);
    for (CarScript* other : carBodys)
    {
        const float distance = ObjectCacheBullet::GetDistanceTo(mine.Owner(), other->Owner().Position(), cone);
        const Vector3 thisVelo = other->cachedRigidBody()->Velocity(), relativeSpeed = thisVelo - myVelo;
        if (distance >= constants.RocketDistance || LengthSquared(relativeSpeed) < 1)
            continue;
        const Driver* driver = other->GetDriver();
        if (driver && driver->isAI)
            return other;
        if (--shootPlayerIgnoreCount > 0)
            continue;
        shootPlayerIgnoreCount = shootPlayerIgnoreCountMax;
        return other;
    }
    return nullptr;
}

const std::vector<Ref<Driver>>& AI_Deathmatch::GetPlayers()
{
    players.clear();
    if (missionController)
        for (const auto& driver : missionController->players)
            players.emplace_back(driver.get());
    return players;
}

void AI_Deathmatch::UseSlot(PowerUpType slot)
{
    if (!missionController)
        return;
    if (const Driver* driver = missionController->GetDriverByCar(car()))
        missionController->CarActivateAnility(int(slot), driver->index);
}

void AI_Deathmatch::LaunchRocket()
{
    UseSlot(PowerUpType::Fire);
}

void AI_Deathmatch::LaunchMine()
{
    UseSlot(PowerUpType::Drop);
}
