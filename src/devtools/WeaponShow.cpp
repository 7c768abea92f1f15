#include "devtools/WeaponShow.h"

#include "app/LaunchOptions.h"
#include "combat/Damage.h"
#include "combat/DropObjectScript.h"
#include "combat/InvulCar.h"
#include "combat/ObjectCache.h"
#include "combat/PowerUpsManager.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "engine/physics/Body.h"
#include "hud/GUIinGame2.h"
#include "modes/MapInfo.h"
#include "profile/Library.h"
#include "vehicle/CarCustomizer.h"
#include "vehicle/CarScript.h"
#include <cstdio>

static constexpr float Speed = 13; // m/s
// Metres to the right and ahead of the player's car.
static constexpr Vector2 Places[] = {{0, 0}, {-1.2f, 7.5f}, {3.4f, 10.5f}, {-5, 11}, {1, -7.5f}};

void WeaponShow::BotsPreregisterAction()
{
    launchOptions.cars = int(std::size(Places));
    TestFight::BotsPreregisterAction();
}

void WeaponShow::StartGame()
{
    RaceMissionController::StartGame();
    GUIinGame2::instance->LeftBotPanel->SetActive(false); // no steering controls
}

void WeaponShow::OnFrame()
{
    TestFight::OnFrame();
    if (gameState == GameState::Briffing && Me()->readyForStart && isWaitForTapBriffing)
        PreFirstTap();
    if (!IsPlay())
        return;
    Drive();
    if (!std::exchange(isRunning, true))
        StartRoutine(Show());
}

void WeaponShow::Place()
{
    ObjectCache::HideBullets();
    for (PuddleDropScript* puddle : World::FindAll<PuddleDropScript>())
        puddle->OCHide();
    const Object& start = *MapInfo::instance()->respawns.at(0);
    constexpr float behind = 32; // metres: the arch over the start line would hide the cars
    for (std::size_t i = 0; i < players.size(); ++i)
    {
        CarScript& car = *players[i]->currentCar;
        car.CarReborn(true);
        car.invul->ForceStopInvul();
        car.NetRespawnSync(start.Position() + start.Right() * Places[i].x + start.Forward() * (Places[i].y - behind),
                           start.Rotation());
        car.cachedRigidBody()->SetVelocity(start.Forward() * Speed);
    }
}

void WeaponShow::Drive()
{
    for (const auto& driver : players)
        driver->currentCar->SetAcceleration(
            !isOver && Length(driver->currentCar->cachedRigidBody()->Velocity()) < Speed, false);
}

Routine WeaponShow::Show()
{
    constexpr float before = 0.5f; // seconds
    co_yield Seconds(4);           // waits until the traffic light is gone
    const Library& library = Library::instance();
    for (const auto* list : {&library.shop_PowerUpFire, &library.shop_PowerUpDrop, &library.shop_PowerUpBuff})
        for (const ShopPowerUp& item : *list)
        {
            if (!item.enabled)
                continue;
            std::puts(Join(item.itemName, " at ", Clock::Now()).c_str());
            Place();
            co_yield Seconds(before);
            std::unique_ptr<PowerUpsManager::PowerUp>& slot = Me()->powerups->powerups[std::size_t(item.typePU)];
            slot = PowerUpsManager::GetPowerUp(item, 0);
            slot->myDriver = Me();
            if (item.typePU == PowerUpType::Fire)
                MyCar()->Owner().Get<CarCustomizer>()->SetCustomization(MyCar()->carData, Me()->customization,
                                                                        item.index, /*onlyWheel=*/false);
            CarActivateAnility(int(item.typePU), me);
            co_yield Seconds(TimeOfEach - before);
        }
    Place();
    isOver = true;
    ObjectCache::ScoreTitle(MyCar()->Owner(), 50, 20);
    players[1]->currentCar->InstantSelfKill(DamageType::rocket, false);
    co_yield Seconds(TimeOfEach);
    MyCar()->InstantSelfKill(DamageType::rocket, false);
}

DESCRIBE(WeaponShow, TestFight);
