#include "app/Constants.h"
#include "app/LocalPlatform.h"
#include "Player.h"
#include "profile/DriverData.h"
#include "profile/LootBoxLibrary.h"

using InventoryTest = WithPlayer;

TEST_F(InventoryTest, UpgradesCostPartsAndGoldAndAffectTheRound)
{
    ShopPowerUp& rocket = Catalogue().shop_PowerUpFire[0];
    const float before = rocket.GetAbility(DriverData::OfPlayer().fireWeapLvl);
    EXPECT_FALSE(rocket.Upgrade()); // it needs two parts and has one
    rocket.AddCards(2);
    EXPECT_TRUE(rocket.IsCanUpgrade());
    EXPECT_FALSE(rocket.IsGoldEnothToUpgrade());
    Player().SetGold(rocket.NeedUpgradeCost() + 50);
    ASSERT_TRUE(rocket.Upgrade());
    EXPECT_EQ(Player().GetGold(), 50);
    EXPECT_EQ(rocket.GetPartsCount(), 1);
    EXPECT_GT(Player().GetRate(), 0);
    EXPECT_GT(rocket.GetAbility(DriverData::OfPlayer().fireWeapLvl), before);

    for (ShopItemObj* item : {static_cast<ShopItemObj*>(&rocket), static_cast<ShopItemObj*>(&Catalogue().shop_Cars[0])})
    {
        item->AddCards(10000);
        Player().SetGold(10'000'000);
        int steps = 0;
        while (item->Upgrade())
            ++steps;
        EXPECT_EQ(item->GetLevel(), 9) << steps;
    }
    EXPECT_TRUE(rocket.IsFullUpgrade());
    EXPECT_TRUE(Catalogue().shop_Cars[0].IsFullUpgrade());
}

TEST_F(InventoryTest, CollectingPartsUnlocksItems)
{
    ShopCar& car = Catalogue().shop_Cars[4];
    car.AddCards(0);
    car.AddCards(-3);
    EXPECT_FALSE(car.IsOwned());
    car.AddCards(2);
    EXPECT_TRUE(car.IsOwned());
    EXPECT_EQ(car.GetPartsCount(), 2);
    EXPECT_TRUE(car.decals[0].IsOwned());
    EXPECT_FALSE(car.decals[1].IsOwned());
    EXPECT_EQ(Items().GetCar(4)->customization.usedColor, car.defaultColor);
    car.decals[1].AddCards(1);
    EXPECT_EQ(car.decals[1].GetPartsCount(), 1);
    EXPECT_FALSE(Catalogue().shop_Cars[3].decals[1].IsOwned()); // belongs to another car

    Catalogue().shop_Cars[5].decals[0].AddCards(1); // the car isn't owned
    EXPECT_FALSE(Catalogue().shop_Cars[5].decals[0].IsOwned());
    Catalogue().shop_Colors[2].AddCards(1);
    EXPECT_FALSE(Catalogue().shop_Colors[2].IsOwned()); // colours can't be owned
    EXPECT_FALSE(Catalogue().shop_Colors[2].IsAlert());

    car.enabled = false;
    EXPECT_FALSE(Items().IsHaveCar(4));
    car.AddCards(1);
    EXPECT_EQ(Items().cars.size(), 2u); // the first car and this one, only once
    car.enabled = true;
}

TEST_F(InventoryTest, NewGearsCountTowardsAchievementsAtOnce)
{
    Catalogue().shop_FrontGears[1].AddCards(1);
    for (int frame = 0; frame < 30; ++frame)
        World::RunFrame(1 / 60.f);
    EXPECT_EQ(LocalPlatform::Progress(Constants::kAchGears1.id), 20) << "percent: one of five";
}

TEST_F(InventoryTest, NextGearFollowsTheShopOrder)
{
    std::vector<ShopGear>& gears = Catalogue().shop_FrontGears;
    const auto next = [&](int my) { return PlayerScript::SearchGear(gears, my); };
    const int second = next(0), third = next(second);
    EXPECT_GT(gears[std::size_t(third)].showInShopIndex, gears[std::size_t(second)].showInShopIndex);
    gears[std::size_t(second)].AddCards(1);
    EXPECT_EQ(next(0), third) << "the player has the second one";
    const auto last = std::ranges::max_element(gears, {}, [](const ShopGear& gear) { return gear.showInShopIndex; });
    EXPECT_EQ(next(int(last - gears.begin())), int(last - gears.begin()));
}

TEST_F(InventoryTest, AlertsDisappearOnceSeenAndReturnWithTheNextUpgrade)
{
    int raised = 0;
    Inventory::onAlertChanged.Add(&Player(), [&](const ShopItemObj&) { ++raised; });
    ShopGear& gear = Catalogue().GetFrontGear(0);
    EXPECT_FALSE(gear.IsAlert());
    gear.AddCards(5);
    EXPECT_TRUE(gear.IsAlert());
    EXPECT_EQ(raised, 1);
    EXPECT_EQ(Items().GetAlertsForType(ShopItemTypes::frontGear), 1);
    EXPECT_EQ(Inventory::CompressAlertData(Catalogue().shop_Cars[4].decals[1], 3),
              int(ShopItemTypes::decal) * 1000000 + 10403);
    Items().AlertItemRemove(gear);
    EXPECT_FALSE(gear.IsAlert());
    EXPECT_EQ(Items().GetAlertsForType(ShopItemTypes::frontGear), 0);
    Player().SetGold(1000);
    EXPECT_TRUE(gear.IsAlert()) << "it was unaffordable before";
    Items().AlertItemRemove(gear);
    EXPECT_FALSE(gear.IsAlert());
    gear.Upgrade();
    gear.AddCards(5);
    EXPECT_TRUE(gear.IsAlert());
    gear.Upgrade();
    Player().SetGold(1000);
    Items().AlertItemRemove(gear);
    EXPECT_FALSE(gear.IsAlert());
    gear.AddCards(gear.NeedUpgradePartsCount());
    EXPECT_TRUE(gear.IsAlert()) << "parts were missing before";
}

TEST_F(InventoryTest, SeenAlertsStayDismissedAfterARestart)
{
    Catalogue().GetFrontGear(0).AddCards(5);
    Player().Save();
    Frame();
    Items().AlertItemRemove(Catalogue().GetFrontGear(0));
    Frame();
    Restart();
    EXPECT_TRUE(Catalogue().GetFrontGear(0).IsPartsEnothToUpgrade());
    EXPECT_FALSE(Catalogue().GetFrontGear(0).IsAlert());
}

TEST_F(InventoryTest, FourBoxesWaitAndOpenAfterTheirTime)
{
    // The first three boxes after the tutorial open within seconds.
    for (int i = 0; i < 4; ++i)
        EXPECT_TRUE(Items().AddLootBox(1));
    EXPECT_FALSE(Items().AddLootBox(1));
    const auto quick = Items().GetBox(0), slow = Items().GetBox(3);
    EXPECT_EQ(quick->WaitOpen(), 5);
    EXPECT_EQ(slow->WaitOpen(), 600);

    EXPECT_EQ(slow->GetSkipCost(), 1);
    EXPECT_TRUE(slow->BeginOpen());
    EXPECT_FALSE(slow->BeginOpen());
    EXPECT_TRUE(Items().IsAnyLootBoxInOpening());
    EXPECT_EQ(slow->GetSkipCost(), 2);
    Pass(OneSecond);
    EXPECT_EQ(slow->GetSkipCost(), 1); // 9:59
    Pass(599 * OneSecond);
    EXPECT_FALSE(slow->IsCanOpenNow()); // exactly ten minutes: opens only after that
    Pass(OneSecond);
    EXPECT_TRUE(slow->IsCanOpenNow());
    EXPECT_TRUE(Items().ConsumeLootBox(*slow));
    EXPECT_FALSE(Items().ConsumeLootBox(*slow));
    EXPECT_EQ(Items().boxesCount(), 3);

    quick->BeginOpen();
    quick->SkipAllTime();
    EXPECT_TRUE(quick->IsCanOpenNow());
}

TEST_F(InventoryTest, TenStarsGiveABox)
{
    for (int level = 0; level < 3; ++level)
    {
        Player().SetContractMapComplete(0, level, 0, 1);
        for (int task = 0; task < 5; ++task)
            Player().cariera.SetContractTaskComplete(0, 0, level, task);
    }
    EXPECT_TRUE(Items().IsStarCountReciveLootBox());
    EXPECT_FALSE(Items().IsStarCountReciveLootBox());
    EXPECT_EQ(Items().boxesCount(), 1);
    EXPECT_EQ(Items().starsForLootBox(), 5);
}

TEST_F(InventoryTest, FreeItemsReturnAfterTheirCooldown)
{
    EXPECT_LT(Items().GetTimeForClaimFree(Inventory::kFreeBox, 60), 0);
    Items().ClaimTimeItemComplete(Inventory::kFreeBox);
    EXPECT_EQ(Items().GetTimeForClaimFree(Inventory::kFreeBox, 60), OneMinute);
    Pass(OneMinute);
    EXPECT_EQ(Items().GetTimeForClaimFree(Inventory::kFreeBox, 60), 0);
    EXPECT_LT(Items().GetTimeForClaimFree(Inventory::kFreeCry, 60), 0);
}

TEST_F(InventoryTest, FuelRefillsUnitByUnit)
{
    GasController& gas = Player().data.gas(); // refills up to 30 units, one every 100 seconds
    EXPECT_EQ(gas.gasNow(), 30);
    gas.AddGas(-3);
    Pass(OneMinute);
    EXPECT_EQ(gas.gasNow(), 30); // the last refill was long ago
    gas.AddGas(-3);
    Pass(40 * OneSecond);
    EXPECT_EQ(gas.gasNow(), 27);
    EXPECT_FLOAT_EQ(gas.secondsBeforeOneGas, 60);
    Pass(190 * OneSecond);
    EXPECT_EQ(gas.gasNow(), 29);
    EXPECT_FLOAT_EQ(gas.secondsBeforeOneGas, 70);
    SetTime(DateTime::Now() - OneDay); // the clock is set back
    EXPECT_EQ(gas.gasNow(), 29);
    gas.AddGas(5);
    gas.SetFull();
    EXPECT_EQ(gas.gasNow(), 34);
    EXPECT_TRUE(gas.Consume(50));
}

TEST_F(InventoryTest, VideosAreLimitedPerDay)
{
    AdManager& ads = Player().data.adManager();
    for (int i = 0; i < 3; ++i)
    {
        EXPECT_TRUE(ads.IsCanShowAdToday(AdManager::kShopCry));
        ads.AddShowAd(AdManager::kShopCry);
    }
    EXPECT_FALSE(ads.IsCanShowAdToday(AdManager::kShopCry));
    EXPECT_FALSE(ads.IsCanShowAdToday(AdManager::kCar)); // its limit is 0
    EXPECT_FALSE(ads.IsCanShowAdToday("TestDrive"));
    Pass(12 * OneHour);
    EXPECT_TRUE(ads.IsCanShowAdToday(AdManager::kShopCry));
}
