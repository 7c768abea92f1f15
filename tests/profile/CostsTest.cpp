#include "profile/GlobalCalculator.h"
#include <gtest/gtest.h>

static ResourceCost::Amounts Amounts(const ResourceCost& cost)
{
    return cost.ToArray();
}

TEST(Costs, AreComparedResourceByResource)
{
    const ResourceCost a({5, 0, 0, 0, 0}), b({5, 1, 0, 0, 0}), c({6, 0, 0, 0, 0});
    EXPECT_TRUE(a <= b);
    EXPECT_FALSE(b <= c);
    EXPECT_FALSE(b >= c);

    ResourceCost cost;
    cost.AddResource(Resource::Titan, -5);
    cost.AddResource(5, 3);
    EXPECT_EQ(cost, ResourceCost());

    FullCost price(300, false), owned(500, false);
    price.materials = b;
    owned.materials = a;
    const FullCost missing = price.SubstractWithMod(owned);
    EXPECT_EQ(missing.cost, 0);
    EXPECT_EQ(Amounts(missing.materials), (ResourceCost::Amounts{0, 1, 0, 0, 0}));
}

TEST(Costs, InCrystalsAreRoundedUp)
{
    EXPECT_EQ(FullCost(1000, false).ConvertToCry(), 1);
    EXPECT_EQ(FullCost(10, true).ConvertToCry(), 13);
    FullCost steel(0, false);
    steel.materials = ResourceCost({100, 0, 0, 0, 0}); // 6.7
    EXPECT_EQ(steel.ConvertToCry(), 7);
    EXPECT_EQ(steel.ConvertToCryCarAndWeapons(), 9);
}

TEST(Costs, UpgradeTablesUseAtMostTwoResourcesPerLevel)
{
    auto table = CarUpgradeCalculator::CreateRawResourceCostTable(30, 14);
    EXPECT_EQ(Amounts(table[0]), (ResourceCost::Amounts{45, 22, 19, 3, 1}));
    EXPECT_EQ(Amounts(table[13]), (ResourceCost::Amounts{932, 466, 392, 56, 19}));
    CarUpgradeCalculator::UpgradeDispatherAlgoroitm(table);
    EXPECT_EQ(Amounts(table[13]), (ResourceCost::Amounts{0, 0, 392, 56, 0}));
    for (const ResourceCost& row : table)
        EXPECT_LE(std::count_if(row.ToArray().begin(), row.ToArray().end(), [](int n) { return n > 0; }), 2);

    EXPECT_EQ(CarUpgradeCalculator::GetGoldCost(0, 0), 3000);
    EXPECT_EQ(CarUpgradeCalculator::GetGoldCost(1, 0), 3400);
    EXPECT_EQ(CarUpgradeCalculator::GetGoldCost(1, 7), CarUpgradeCalculator::GetGoldCost(1, 3));
}

TEST(Costs, AreRoundedToTens)
{
    EXPECT_EQ(GlobalCalculator::GetGoodMoneyCostFor10(25), 20); // halves are rounded to the even ten
    EXPECT_EQ(GlobalCalculator::GetGoodMoneyCostFor10(35), 40);
    EXPECT_EQ(GlobalCalculator::MoneyListForCup({0, 1, 2}), (std::vector{2100, 1000, 2600}));
    EXPECT_EQ(GlobalCalculator::ConvertToCrystalSecondsSkip(600), 1);
    EXPECT_EQ(GlobalCalculator::ConvertToCrystalSecondsSkip(1800), 2);
}
