#include "devtools/TestFight.h"

#include "ai/Graph.h"
#include "app/LaunchOptions.h"
#include "combat/PowerUpsManager.h"
#include "devtools/TestDrivers.h"
#include "engine/core/Clock.h"
#include "engine/core/World.h"
#include "hud/GUIinGame2.h"
#include "modes/MapInfo.h"
#include "profile/DriverData.h"
#include "profile/Library.h"
#include "vehicle/CarScript.h"
#include "vehicle/PlayerInputReciver.h"
#include <cstdio>

void TestFight::BotsPreregisterAction()
{
    const int models = int(Library::instance().shop_Cars.size());
    while (int(players.size()) < launchOptions.cars)
    {
        const int number = int(players.size());
        DriverData brings;
        brings.name = Join("Fighter ", number);
        brings.carModel = number % models;
        brings.customization.usedFrontGear = brings.customization.usedSideGear = brings.customization.usedBackGear =
            number % 6;
        brings.customization.usedWheel = number % 6;
        brings.customization.usedColor = Library::instance().shop_Cars[std::size_t(brings.carModel)].defaultColor;
        auto driver = std::make_unique<Driver>(Join("fighter", number), brings);
        driver->isAI = driver->ready = true;
        ClientDriverRegistration(std::move(driver));
    }
}

const Object& TestFight::GetRespawnForPlayer(int index)
{
    const Graph* roads = World::FindOne<Graph>();
    if (MapInfo::instance()->respawns.empty() && roads) // tutorial levels have no start places
        return roads->Point(index % roads->Count())->Owner();
    return RaceMissionController::GetRespawnForPlayer(index);
}

void TestFight::StartGame()
{
    RaceMissionController::StartGame();
    GUIinGame2::instance->LeftBotPanel->SetActive(false); // no steering controls
    for (PlayerInputReciver* hands : World::FindAll<PlayerInputReciver>())
        hands->SetOn(false);
    for (const auto& driver : players)
    {
        Object& car = driver->currentCar->Owner();
        car.Add<SimpleDriver>().speed = 1 - 0.02f * float(driver->index);
        car.Add<PowerUpTester>();
    }
}

void TestFight::OnDestroyed()
{
    for (const auto& driver : players)
        std::puts(Join(driver->name, ": ", driver->LvlKill, " knocked out, ", driver->LvlDeath, " times dead, lap ",
                       driver->laps, ", score ", driver->scores)
                      .c_str());
}

void PowerUpTester::OnFrame()
{
    GameMissionController* const round = GameMissionController::Instance();
    CarScript* const car = Owner().Get<CarScript>();
    Driver* const driver = car->GetDriver();
    constexpr float cold = 6, pause = 1.5f; // seconds: no shots before `cold`; `pause` between two uses
    if (!round || !driver || !round->IsPlay() || round->gamePlayeTime() < cold || Clock::Now() < nextUse ||
        car->isDestroyed)
        return;
    nextUse = Clock::Now() + pause;
    Use(*driver, slot);
    slot = (slot + 1) % PowerUpsManager::Count;
}

void PowerUpTester::Use(Driver& driver, int which)
{
    std::unique_ptr<PowerUpsManager::PowerUp>& powerUp = driver.powerups->powerups[std::size_t(which)];
    if (powerUp->waitEnd)
        return; // still active
    const Library& library = Library::instance();
    const std::vector<ShopPowerUp>* const lists[] = {&library.shop_PowerUpFire, &library.shop_PowerUpDrop,
                                                     &library.shop_PowerUpBuff};
    const std::vector<ShopPowerUp>& list = *lists[which];
    const int next = (driver.index + used[which]++) % int(list.size());
    powerUp = PowerUpsManager::GetPowerUp(list[std::size_t(next)], 0);
    powerUp->myDriver = &driver;
    GameMissionController::Instance()->CarActivateAnility(which, driver.index);
}

DESCRIBE(TestFight, RaceMissionController);
DESCRIBE(PowerUpTester, Component);
