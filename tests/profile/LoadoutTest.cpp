#include "combat/DamagerRootNode.h"
#include "engine/core/Templates.h"
#include "engine/drawing/Model.h"
#include "Player.h"
#include "profile/DriverData.h"
#include "vehicle/CarCustomizer.h"
#include "vehicle/CarScript.h"
#include "vehicle/WheelPower.h"

using LoadoutTest = WithPlayer;

static DriverData SomeDriver()
{
    DriverData driver;
    driver.carModel = 7;
    driver.fireWeapIndex = 1, driver.fireWeapLvl = 2;
    driver.dropWeapIndex = 0, driver.dropWeapLvl = 3;
    driver.buffWeapIndex = 2, driver.buffWeapLvl = 1;
    driver.customization = CarCustomization(std::array{2, 1, 0, 3, 4, 1, 5, 6, 0, 0, 0});
    driver.customization.usedFrontGearLvl = 8;
    return driver;
}

TEST_F(LoadoutTest, IsSerialisedInTwentyFiveBytes)
{
    const DriverData::Bytes bytes = SomeDriver().ToByteArray();
    EXPECT_EQ(bytes,
              (DriverData::Bytes{7, 1, 2, 0, 3, 2, 1, 7, 2, 1, 0, 3, 4, 1, 5, 6, 0, 0, 0, 255, 8, 255, 255, 255, 255}));
    const DriverData read = DriverData::Parse(bytes);
    EXPECT_EQ(read.ToByteArray(), bytes);
    EXPECT_EQ(DriverData::Parse(SomeDriver().ToString()).ToString(), read.ToString());

    const std::string array = SomeDriver().customization.ToSJONArray();
    EXPECT_EQ(array, "[2,1,0,3,4,1,5,6,0,0,0]");
    EXPECT_EQ(CarCustomization::FromJSON(array).ToArray(), SomeDriver().customization.ToArray());
    for (const char* wrong : {"", "[2,1,0]", "{}", "[2,1,0,3,4,1,5,6,0,0,\"x\"]"})
        EXPECT_EQ(CarCustomization::FromJSON(wrong).ToArray(), CarCustomization().ToArray()) << wrong;
}

TEST_F(LoadoutTest, InvalidRemoteLoadoutsAreCorrected)
{
    DriverData::Bytes nothing;
    nothing.fill(255);
    DriverData driver = DriverData::Parse(nothing);
    EXPECT_EQ(driver.carModel, 255);
    driver.Validate();
    EXPECT_EQ(driver.carModel, 0);
    EXPECT_EQ(driver.fireWeapIndex, 0);
    EXPECT_EQ(driver.fireWeapLvl, 9);

    driver = SomeDriver();
    driver.customization.usedDecal = 3; // out of range: the car has three decals
    driver.Validate();
    EXPECT_EQ(driver.customization.usedDecal, 0);
    EXPECT_EQ(driver.customization.usedColor, 4);

    const std::uint8_t shortOne[] = {3, 1};
    EXPECT_EQ(DriverData::Parse(shortOne).carModel, 0);
}

TEST_F(LoadoutTest, PerksOfMountedItemsAddUp)
{
    CarCustomization loadout; // the first car gives 25 extra gold
    loadout.usedWheel = 5;    // golden wheels give 30
    loadout.UpdatePerkList(0);
    EXPECT_EQ(loadout.GetPerkValue(Perk::BonusType::BonusCoins), 55);
    loadout.usedFrontGear = 99; // from a newer version
    loadout.UpdatePerkList(0);
    EXPECT_EQ(loadout.GetPerkValue(Perk::BonusType::BonusCoins), 55);
    loadout.UpdatePerkList(99);
    EXPECT_TRUE(loadout.perks.empty());
}

TEST_F(LoadoutTest, GearsAreSharedByAllCarsButPaintIsNot)
{
    PlayerScriptData& data = Player().data;
    data.currentCustomization.usedFrontGear = 0;
    Items().GetItem(ShopItemTypes::frontGear, 0)->level = 4;
    Items().GetCar(0)->customization.usedColor = 9;

    EXPECT_EQ(data.GetCarCustomization(0).usedColor, 9);
    EXPECT_EQ(data.GetCarCustomization(0).usedFrontGearLvl, 4);
    const CarCustomization other = data.GetCarCustomization(3); // not owned
    EXPECT_EQ(other.usedFrontGearLvl, 4);
    EXPECT_EQ(other.usedColor, Catalogue().shop_Cars[3].defaultColor);
    EXPECT_EQ(other.usedDecal, 0);
}

TEST_F(LoadoutTest, UpgradedArmourAlsoAppliesOnline)
{
    LoadTemplates();
    const auto armour = [] { return Player().GetCar().GetRootNode()->maxHP(); };
    for (const auto type :
         {ShopItemTypes::frontGear, ShopItemTypes::sideGear, ShopItemTypes::backGear, ShopItemTypes::wheels})
    {
        const float before = armour(), promised = Player().data.GetCurrentCarCustomization().GetGearsArmor();
        Items().GetItem(type, 0)->level = 5;
        const CarCustomization better = Player().data.GetCurrentCarCustomization();
        EXPECT_NEAR(armour() - before, better.GetGearsArmor() - promised, 0.01f) << int(type);
        DriverData online = DriverData::Parse(DriverData::OfPlayer().ToByteArray());
        online.Validate();
        EXPECT_EQ(online.customization.GetGearsArmor(), better.GetGearsArmor()) << int(type);
    }
}

TEST_F(LoadoutTest, TrucksHaveTheirOwnWeapons)
{
    Items().GetPowerUp(ShopItemTypes::powerUpFire, 0)->upgradeLevel = 5;
    EXPECT_EQ(DriverData::OfPlayer().fireWeapLvl, 5);
    const DriverData truck = DriverData::OfPlayer(/*truck*/ true);
    EXPECT_EQ(truck.carModel, -1);
    EXPECT_EQ(truck.fireWeapIndex, 3);
    EXPECT_EQ(truck.dropWeapIndex, 4);
    EXPECT_EQ(truck.buffWeapIndex, 3);
    EXPECT_EQ(truck.fireWeapLvl, 0);
    Player().data.weaponSkill = 2; // selected, but not owned
    EXPECT_EQ(DriverData::OfPlayer().fireWeapLvl, 0);
}

TEST_F(LoadoutTest, PerksDescribeTheirBonus)
{
    const Perk fire{"", Perk::BonusType::BonusFireDamage, 15}, xp{"", Perk::BonusType::BonusXP, 20};
    EXPECT_NE(fire.GetPerkName().find("15%"), std::string::npos);
    EXPECT_EQ(fire.GetPerkValue(), "");
    EXPECT_EQ(xp.GetPerkValue(), "+20");
    EXPECT_NE(xp.GetTextDescription().find("20"), std::string::npos);
    EXPECT_EQ(xp.GetTextDescription().find("%"), std::string::npos);

    DriverPerk& perk = NewObject("Perk").Add<DriverPerk>();
    perk.value = 7;
    perk.perkName = "BonusCoins";
    EXPECT_EQ(perk.GetPerkValue(), "+7");
    perk.perkName = "BonusWings";
    EXPECT_EQ(perk.GetPerkName(), "");
}

TEST_F(LoadoutTest, EveryCarIsBuiltWithThePlayersLoadout)
{
    LoadTemplates();
    Items().GetItem(ShopItemTypes::frontGear, 0)->level = 3;
    ShopWheel& wheel = Catalogue().shop_Whells[0];
    wheel.wheel_B_LQ = "a broad one";
    for (const ShopCar& car : Catalogue().shop_Cars)
    {
        CarScript& shown = Player().GetCar(car.index);
        EXPECT_EQ(shown.carData, &car);
        EXPECT_EQ(shown.Wheels[0]->myFilter->mesh, car.boldWheel ? "a broad one" : wheel.ModelName());
        EXPECT_EQ(shown.Owner().Get<CarCustomizer>()->gearFront.currentItem, &Catalogue().GetFrontGear(0));
    }
    EXPECT_EQ(Player().GetCar().carData, &Catalogue().shop_Cars[0]);
    wheel.wheel_B_LQ.clear();
}
