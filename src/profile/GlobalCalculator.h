#pragma once
// The formulas behind prices and rewards. The game itself rounds money with them and knows what a resource is worth in
// crystals; the rest makes the tables that people balance it with.
#include "profile/ResourceCost.h"
#include <array>
#include <optional>
#include <string>
#include <vector>

class ShopCar;

class GlobalCalculator
{
public:
    static constexpr std::array<float, Resource::Count> resourcesProbablity{0.5f, 0.25f, 0.21f, 0.03f, 0.01f};
    static constexpr float oneSteelCostCry = 0.06715941f;
    static constexpr int kGoldInCry = 2000;

    static int GetGoodMoneyCostFor10(float badCost); // to the nearest ten
    static int GetGoodMoneyCost(float badCost);      // to the nearest hundred
    static int GoldToCry(int gold);
    static int ConvertToCrystalSecondsSkip(int seconds);
    static float ScoresForCarUpgrade(float level) { return (level - 1) * (level - 1) * 0.35f + 3; }

    // --- what contracts and cups pay, by level
    static int MoneyOfLevelContract(int level);
    static int MoneyOfLevelContractSingle(int level);
    static int MoneyOfCup(const std::vector<int>& levels);
    static std::vector<int> MoneyListForCup(const std::vector<int>& levels);

    // --- what cars can reach, and what one of the steps to it brings: speed, acceleration, handling
    static std::array<float, 3> carBasicParamValue();
    static std::array<float, 3> carDelthaParamValue();

    // --- armour and hits, by level
    static float HitsCountAtLevel(float level) { return (level - 1) * -0.07f + 10; }
    static float HitsSpeedAtLevel(float level) { return (level - 1) * 0.05f + 22; }
    static float ArmorMultipler(float armor) { return 1 - armor / (100 + armor); }
    static float ArmorAtLevel(float level) { return (400 - 10) / 49.f * (level - 1) + 10; }
    static int GetGearArmorAtLevel(int level, int gearType); // 0 front, 1 side, 2 back

    // --- prices
    static float ScoreOnLevelForAllLevelsTable(float level) { return level * level * 2.5f + 5; }
    static int GetDecalCostAtLevel(int level, bool isCryCost);
    static int GetGearCostAtLevel(int level, bool isCryCost);
    static int GetGoldCostCarUpgrade(int level, int paramIndex);

    using Locks = std::vector<std::array<PhantomResourceValue::LockKey, Resource::Count>>;
    // A price of at most two resources for each score; together they keep near the shares above.
    static std::vector<ResourceCost> CreateCostTable(float multipler, const std::vector<float>& scores,
                                                     const Locks& lockKeys = {});
    static std::vector<FullCost> CreateCostTableForPowerUps(float weaponMultipler, const Locks& lockKeys = {});
    static std::vector<FullCost> CreateCostTableForPowerUps(const std::vector<FullCost>& items, float multipler);

    // The price table is made for the first car that is asked for, and then serves all.
    const FullCost& GetCarParamUpgradeCost(int param, int level, const ShopCar& car);
    int GetCostOfAllCarUpgradesToLevel(int level, int param, const ShopCar& car);
    const FullCost& GetNormalCostAtLevel(int level);

private:
    static constexpr int kCarParamsCount = 4, carParamUpgradesCount = 14, maximalLevel = 50;
    std::vector<std::vector<FullCost>> carUpgradesCosts;
    std::vector<FullCost> allLevelsFullCostTable;
};

// The same kind of table, with other factors, for the four parameters of a car.
class CarUpgradeCalculator
{
public:
    static constexpr std::array kCarUpgradeParamsCost{10, 5, 9, 3};
    static constexpr float kCarUpgradeParamsCostMultipler = 3;
    static CarUpgradeCalculator& instance();

    void ReInit(float itemCostMultipler);
    static std::vector<ResourceCost> CreateRawResourceCostTable(int multipler, int levels);
    static void UpgradeDispatherAlgoroitm(std::vector<ResourceCost>& table); // leaves two resources for each level
    const ResourceCost& GetResourceCost(int level, int paramIndex) const;
    static int GetGoldCost(int level, int paramIndex);
    static float Scores(float level) { return GlobalCalculator::ScoresForCarUpgrade(level); }

private:
    CarUpgradeCalculator() { ReInit(1); }
    std::vector<std::vector<ResourceCost>> dataList;
};
