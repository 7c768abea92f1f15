#include "round/Driver.h"
#include "../profile/Player.h"
#include "app/Constants.h"
#include "combat/PowerUpsManager.h"

struct DriverTest : WithPlayer
{
};

TEST_F(DriverTest, DriversAreCreatedFromThePlayersProfile)
{
    Player().SetNewName("Ada");
    const std::unique_ptr<Driver> driver = Driver::CreateDriver(false);
    EXPECT_EQ(driver->name, "Ada");
    EXPECT_EQ(driver->index, -1) << "set when the driver is registered in a round";
    EXPECT_EQ(driver->laps, -1) << "crossing the line for the first time only starts the first lap";
    EXPECT_EQ(driver->carModel, Player().data.currentCar);
    EXPECT_GT(driver->generatedPower(), 0);
    for (const auto& powerUp : driver->powerups->powerups)
        EXPECT_EQ(powerUp->myDriver, driver.get());

    const std::unique_ptr<Driver> truck = Driver::CreateDriver(true);
    EXPECT_EQ(truck->carModel, -1);
    EXPECT_EQ(truck->powerups->powUpsIndexes, (std::array{3, 4, 3}));
    EXPECT_EQ(truck->generatedPower(), Constants::instance().rewardCarMin);
}

TEST_F(DriverTest, CopiedResultsKeepTheirStats)
{
    const std::unique_ptr<Driver> driver = Driver::CreateDriver(false);
    driver->LvlKill = 3, driver->scores = 120, driver->laps = 2;
    Driver result(driver->udid);
    result.CopyDriver(*driver);
    driver->ClearRaceStats();
    EXPECT_EQ(result.LvlKill, 3);
    EXPECT_EQ(result.scores, 120);
    EXPECT_EQ(driver->LvlKill, 0);
    EXPECT_EQ(driver->laps, -1);
}

TEST_F(DriverTest, StrongerVictimsDropMoreMaterials)
{
    EXPECT_FLOAT_EQ(Driver::GetMaterialsCountForKill(0), 1);
    EXPECT_FLOAT_EQ(Driver::GetMaterialsCountForKill(30), 1);
    EXPECT_FLOAT_EQ(Driver::GetMaterialsCountForKill(1000), float(Constants::instance().kMaterialsForKillAtBigLvl));
}

// ----------------------------------------------------------------------------------------------------------- power-ups
TEST_F(DriverTest, AbilitiesReloadToTheirLimitAndBoostersShortenCooldowns)
{
    const std::unique_ptr<Driver> driver = Driver::CreateDriver(false);
    PowerUpsManager& slots = *driver->powerups;
    PowerUpsManager::PowerUp& fire = *slots.powerups[0];
    fire.maxCount = 3, fire.count = 0, fire.cooldown = 8;
    EXPECT_FALSE(slots.IsCanUseAbility(0));
    slots.ReloadAbility(0);
    EXPECT_EQ(fire.count, 1);
    slots.ReloadAbilityToMax(0);
    slots.ReloadAbility(0);
    EXPECT_EQ(fire.count, 3);

    fire.boosterBonus = 0.25f;
    fire.DropReload();
    EXPECT_FLOAT_EQ(fire.delay, 6);
    fire.waitEnd = true; // the effect is still active
    World::RunFrame(0.1f);
    slots.Update();
    EXPECT_FLOAT_EQ(fire.delay, 6);
    fire.ActionBreak();
    slots.Update();
    EXPECT_FLOAT_EQ(fire.delay, 5.9f);
}
