#pragma once
// The economy formulas behind prices and rewards. The game itself only uses GetGoodMoneyCostFor10 and the values of the
// resources in crystals; the rest generates tables for balancing.
#include "engine/core/Component.h"
#include "profile/ResourceCost.h"
#include <array>
#include <optional>
#include <string>
#include <vector>

class ShopCar;
class ShopItemObj;

class GlobalCalculator
{
public:
    static constexpr std::array<float, Resource::Count> resourcesProbablity{0.5f, 0.25f, 0.21f, 0.03f, 0.01f};
    static constexpr float oneSteelCostCry = 0.06715941f;
    static constexpr int kGoldInCry = 2000;
    static constexpr int kCarParamsCount = 4, carParamUpgradesCount = 14, maximalLevel = 50;
    static constexpr float kCarParamsMultiperCost = 2.35f;
    static constexpr float scoresCarUpgradeMulA = 0.35f, scoresCarUpgradeMulB = 3, kAllLevelsA = 2.5f, kAllLevelsB = 5;
    static constexpr float kHitsCountA = -0.07f, kHitsCountB = 10, kSpeedHitChange = 0.05f, kAverageHitSpeed = 22;
    static constexpr float armorMinimal = 10, armorMaximal = 400, armorMediana = 100; // armorMediana halves damage
    static constexpr std::array<float, 3> gearARMallocation{1, 2, 3};                 // front, side, back
    static constexpr float kOnStartGold = 1000, kMultiplerGold = 2250, kMultiplerOnX2Gold = 350;

    static int GetGoodMoneyCostFor10(float badCost); // rounds to the nearest 10
    static int GetGoodMoneyCost(float badCost);      // rounds to the nearest 100
    static int GoldToCry(int gold);
    static int ConvertToCrystalSecondsSkip(int seconds);
    static float ScoresForCarUpgrade(float level) { return CarUpgradeScore(level - 1); }

    // --- money rewards of contracts and cups, by level
    static int MoneyOfLevelContract(int level);
    static int MoneyOfLevelContractSingle(int level);
    static int MoneyOfCup(const std::vector<int>& levels);
    static std::vector<int> MoneyListForCup(const std::vector<int>& levels);

    // --- maximum of each car parameter, and the gain per upgrade step: speed, acceleration, handling
    static std::array<float, 3> carBasicParamValue();
    static std::array<float, 3> carDelthaParamValue();

    // --- armour and hits, by level
    static float HitsCountAtLevel(float level) { return (level - 1) * kHitsCountA + kHitsCountB; }
    static float HitsSpeedAtLevel(float level) { return (level - 1) * kSpeedHitChange + kAverageHitSpeed; }
    static float ArmorMultipler(float armor) { return 1 - armor / (armorMediana + armor); }
    static float ArmorAtLevel(float level)
    {
        return (armorMaximal - armorMinimal) / (maximalLevel - 1) * (level - 1) + armorMinimal;
    }
    static int GetGearArmorAtLevel(int level, int gearType); // gearType 0: front, 1: side, 2: back

    // --- prices
    static float ScoreOnLevelForAllLevelsTable(float level) { return level * level * kAllLevelsA + kAllLevelsB; }
    static int GetDecalCostAtLevel(int level, bool isCryCost);
    static int GetGearCostAtLevel(int level, bool isCryCost);
    static int GetGoldCostCarUpgrade(int level, int paramIndex);

    using Locks = std::vector<std::array<PhantomResourceValue::LockKey, Resource::Count>>;
    // Returns one price per score, each in at most two resources. Over the whole table the resources are used roughly
    // in the proportions of resourcesProbablity.
    static std::vector<ResourceCost> CreateCostTable(float multipler, const std::vector<float>& scores,
                                                     const Locks& lockKeys = {});
    static std::vector<FullCost> CreateCostTableForPowerUps(float weaponMultipler, const Locks& lockKeys = {});
    static std::vector<FullCost> CreateCostTableForPowerUps(const std::vector<FullCost>& items, float multipler);

    // The prices are computed for the first car that is passed in, and then used for all cars.
    const FullCost& GetCarParamUpgradeCost(int param, int level, const ShopCar& car);
    int GetCostOfAllCarUpgradesToLevel(int level, int param, const ShopCar& car);
    const FullCost& GetNormalCostAtLevel(int level);

    // --- tab-separated tables for a spreadsheet, implemented in devtools/BalanceExports.cpp
    std::string CarExport() const;
    std::string WheelsExport() const;
    std::string LogWheelsPerks() const;
    std::string DecalsExport() const;
    std::string WeaponsExport() const; // one row per level
    std::string WeaponExport(const std::vector<ShopItemObj*>& list) const;
    std::string PowerUpsExport() const;
    std::string LogPowUpsFor(const std::vector<ShopItemObj*>& pows) const;
    std::string MatsForKills() const; // resources for a kill, by the victim's power
    // Returns, for each level, the gold that a player earns in races while gaining the XP that the level's contract
    // doesn't give.
    std::vector<int> CalculateGoldRewardsForLevels(int levelCount) const;
    static std::string ValOrNull(int n) { return n == 0 ? std::string() : std::to_string(n); }

private:
    static float CarUpgradeScore(float step) { return step * step * scoresCarUpgradeMulA + scoresCarUpgradeMulB; }
    void InitUpgradeCosts(const ShopCar& car);
    std::vector<std::vector<FullCost>> carUpgradesCosts;
    std::vector<FullCost> allLevelsFullCostTable;
};

// Another version of GlobalCalculator's upgrade costs for the four car parameters, with different factors.
class CarUpgradeCalculator : public Component
{
public:
    static constexpr std::array kCarUpgradeParamsCost{10, 5, 9, 3};
    static constexpr float kCarUpgradeParamsCostMultipler = 3;
    static CarUpgradeCalculator& instance();

    void ReInit(float itemCostMultipler);
    static std::vector<ResourceCost> CreateCostTable(int multipler, int levels);
    static std::vector<ResourceCost> CreateRawResourceCostTable(int multipler, int levels);
    static void UpgradeDispatherAlgoroitm(std::vector<ResourceCost>& table); // keeps at most two resources per level
    const ResourceCost& GetResourceCost(int level, int paramIndex) const;
    static int GetGoldCost(int level, int paramIndex);
    static float Scores(float level) { return Score(level - 1); }

private:
    static constexpr float mulA = 0.35f, mulB = 3;
    static float Score(float step) { return step * step * mulA + mulB; }
    std::vector<std::vector<ResourceCost>> dataList;
    static inline Ref<CarUpgradeCalculator> __instance;
};
