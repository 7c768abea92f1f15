#include "profile/GlobalCalculator.h"

#include "app/Constants.h"
#include "engine/core/Log.h"
#include "engine/maths/Maths.h"
#include "profile/ShopItemObj.h"
#include <numeric>

int GlobalCalculator::GetGoodMoneyCostFor10(float badCost)
{
    return RoundHalfEven(badCost / 10) * 10;
}

int GlobalCalculator::GetGoodMoneyCost(float badCost)
{
    return RoundHalfEven(badCost / 100) * 100;
}

int GlobalCalculator::GoldToCry(int gold)
{
    return int(std::ceil(float(gold) / kGoldInCry));
}

int GlobalCalculator::ConvertToCrystalSecondsSkip(int seconds)
{
    return std::max(1, seconds / 900);
}

int GlobalCalculator::MoneyOfLevelContract(int level)
{
    const auto further = float(level - 1);
    return level == 0 ? 0 : Truncate(kOnStartGold + kMultiplerGold * further + kMultiplerOnX2Gold * further * further);
}

int GlobalCalculator::MoneyOfLevelContractSingle(int level)
{
    return level == 0 ? 2100 : level == 1 ? 1000 : MoneyOfLevelContract(level) - MoneyOfLevelContract(level - 1);
}

int GlobalCalculator::MoneyOfCup(const std::vector<int>& levels)
{
    int sum = 0;
    for (const int level : levels)
        sum += MoneyOfLevelContractSingle(level);
    LogInfo("MoneyOfCup ", sum);
    return sum;
}

std::vector<int> GlobalCalculator::MoneyListForCup(const std::vector<int>& levels)
{
    std::vector<int> money;
    for (const int level : levels)
        money.push_back(GetGoodMoneyCostFor10(float(MoneyOfLevelContractSingle(level))));
    return money;
}

std::array<float, 3> GlobalCalculator::carBasicParamValue()
{
    const Constants& range = Constants::instance();
    return {range.CarSpeedMax, range.CarAccelerationMax, range.CarHandlingMax};
}

std::array<float, 3> GlobalCalculator::carDelthaParamValue()
{
    const Constants& range = Constants::instance();
    const auto steps = float(range.kCarUpgradeStepsCount);
    return {(range.CarSpeedMax - range.CarSpeedMin) / steps,
            (range.CarAccelerationMax - range.CarAccelerationMin) / steps,
            (range.CarHandlingMax - range.CarHandlingMin) / steps};
}

int GlobalCalculator::GetGearArmorAtLevel(int level, int gearType)
{
    const float all = std::accumulate(gearARMallocation.begin(), gearARMallocation.end(), 0.f);
    return RoundHalfEven(gearARMallocation.at(std::size_t(gearType)) / all * ArmorAtLevel(float(level)));
}

static int PriceAtLevel(int level, float factor, bool isCryCost)
{
    const int gold = GlobalCalculator::GetGoodMoneyCost(GlobalCalculator::ScoreOnLevelForAllLevelsTable(float(level)) *
                                                        factor / 3 * 100);
    return isCryCost ? gold / 1000 : gold;
}

int GlobalCalculator::GetDecalCostAtLevel(int level, bool isCryCost)
{
    return PriceAtLevel(level, 1.25f, isCryCost);
}

int GlobalCalculator::GetGearCostAtLevel(int level, bool isCryCost)
{
    return PriceAtLevel(level, 2.5f, isCryCost);
}

static int ParamWeight(int paramIndex)
{
    return CarUpgradeCalculator::kCarUpgradeParamsCost[std::size_t(std::clamp(paramIndex, 0, 3))];
}

int GlobalCalculator::GetGoldCostCarUpgrade(int level, int paramIndex)
{
    return GetGoodMoneyCost(CarUpgradeScore(float(level)) * float(ParamWeight(paramIndex)) * 100 *
                            kCarParamsMultiperCost) /
           2;
}

// -------------------------------------------------------------------------------------------------------- price tables

// Reduces each row to two resources, starting with the last row. Removes the resource whose fraction of the whole table
// is the furthest above its value in resourcesProbablity.
static void Thin(std::vector<ResourceCost>& table)
{
    for (auto row = table.rbegin(); row != table.rend(); ++row)
        while (std::ranges::count_if(row->ToArray(), [](int amount) { return amount > 0; }) > 2)
        {
            std::array<float, Resource::Count> totals{}, excess;
            for (const ResourceCost& other : table)
                for (std::size_t i = 0; i < totals.size(); ++i)
                    totals[i] += float(other.ToArray()[i]);
            const float sum = std::accumulate(totals.begin(), totals.end(), 0.f);
            for (std::size_t i = 0; i < totals.size(); ++i)
                excess[i] = row->ToArray()[i] > 0 ? totals[i] / sum - GlobalCalculator::resourcesProbablity[i] : -1;
            row->Set(int(std::ranges::max_element(excess) - excess.begin()), 0);
        }
}

std::vector<ResourceCost> GlobalCalculator::CreateCostTable(float multipler, const std::vector<float>& scores,
                                                            const Locks& lockKeys)
{
    std::vector<ResourceCost> table(scores.size());
    for (std::size_t row = 0; row < table.size(); ++row)
        for (std::size_t i = 0; i < Resource::Count; ++i)
            if (row >= lockKeys.size() || lockKeys[row][i] != PhantomResourceValue::LockKey::ZeroVal)
                table[row].Set(
                    int(i), RoundHalfEven(scores[row] * resourcesProbablity[i] * multipler * kCarParamsMultiperCost));
    Thin(table);
    return table;
}

void GlobalCalculator::InitUpgradeCosts(const ShopCar& car)
{
    std::vector<float> scores;
    for (int step = 0; step < carParamUpgradesCount; ++step)
        scores.push_back(CarUpgradeScore(float(step)));
    for (int i = 0; i < kCarParamsCount; ++i)
    {
        const int factor = Truncate(CarUpgradeCalculator::kCarUpgradeParamsCostMultipler * float(ParamWeight(i)) *
                                    car.upgradeCostMultipler);
        const auto materials = CreateCostTable(float(factor), scores);
        std::vector<FullCost>& prices = carUpgradesCosts.emplace_back();
        for (int step = 0; step < carParamUpgradesCount; ++step)
            prices.emplace_back(GetGoldCostCarUpgrade(step, i), false).materials = materials[std::size_t(step)];
    }
}

const FullCost& GlobalCalculator::GetCarParamUpgradeCost(int param, int level, const ShopCar& car)
{
    if (carUpgradesCosts.empty())
        InitUpgradeCosts(car);
    return carUpgradesCosts[std::size_t(std::clamp(param, 0, kCarParamsCount - 1))]
                           [std::size_t(std::clamp(level, 1, carParamUpgradesCount) - 1)];
}

int GlobalCalculator::GetCostOfAllCarUpgradesToLevel(int level, int param, const ShopCar& car)
{
    float sum = 0;
    for (int step = 1; step <= level; ++step)
    {
        const FullCost& cost = GetCarParamUpgradeCost(param, step, car);
        sum += float(cost.cost);
        for (std::size_t i = 0; i < Resource::Count; ++i)
            sum += resourcesProbablity[0] / resourcesProbablity[i] * float(cost.materials[int(i)]) * oneSteelCostCry *
                   1000;
    }
    return Truncate(0.6f * sum);
}

const FullCost& GlobalCalculator::GetNormalCostAtLevel(int level)
{
    if (allLevelsFullCostTable.empty())
    {
        std::vector<float> scores;
        for (int i = 0; i < maximalLevel; ++i)
            scores.push_back(ScoreOnLevelForAllLevelsTable(float(i - 1)));
        for (const ResourceCost& materials : CreateCostTable(1, scores))
            allLevelsFullCostTable.emplace_back().materials = materials;
    }
    return allLevelsFullCostTable[std::size_t(std::clamp(level, 1, maximalLevel) - 1)];
}

std::vector<FullCost> GlobalCalculator::CreateCostTableForPowerUps(float weaponMultipler, const Locks& lockKeys)
{
    std::vector<float> scores;
    for (int level = 1; level <= 5; ++level)
        scores.push_back(ScoreOnLevelForAllLevelsTable(float(level)) * weaponMultipler * 0.5f);
    const std::vector<ResourceCost> materials = CreateCostTable(1, scores, lockKeys);
    std::vector<FullCost> prices;
    for (std::size_t i = 0; i < scores.size(); ++i)
    {
        const auto level = float(i + 1);
        const int gold = GetGoodMoneyCost((1 - level / (level + 7)) * scores[i] * 100 * weaponMultipler);
        prices.emplace_back(gold, false).materials = materials[i];
    }
    return prices;
}

std::vector<FullCost> GlobalCalculator::CreateCostTableForPowerUps(const std::vector<FullCost>& items, float multipler)
{
    assert(items.size() == 6 && "a base price and five levels");
    Locks locks(5);
    for (std::size_t level = 0; level < locks.size(); ++level)
        for (int i = 0; i < Resource::Count; ++i)
            locks[level][std::size_t(i)] = items[level + 1].materials.PhantomValue(i)->lockKey();
    std::vector<FullCost> prices = CreateCostTableForPowerUps(multipler, locks);
    for (std::size_t level = 0; level < prices.size(); ++level)
    {
        prices[level].cost = items[level + 1].cost;
        for (int i = 0; i < Resource::Count; ++i)
            prices[level].materials.SetPhantomValue(*items[level + 1].materials.PhantomValue(i), i);
    }
    return prices;
}

// ------------------------------------------------------------------------------------------------------ car parameters

CarUpgradeCalculator& CarUpgradeCalculator::instance()
{
    if (!__instance)
        FirstUse(__instance, "CarUpgradeCalculator").ReInit(1);
    return *__instance;
}

void CarUpgradeCalculator::ReInit(float itemCostMultipler)
{
    dataList.clear();
    for (const int weight : kCarUpgradeParamsCost)
        dataList.push_back(CreateCostTable(Truncate(kCarUpgradeParamsCostMultipler * float(weight) * itemCostMultipler),
                                           /*levels*/ 14));
}

std::vector<ResourceCost> CarUpgradeCalculator::CreateCostTable(int multipler, int levels)
{
    std::vector<ResourceCost> table = CreateRawResourceCostTable(multipler, levels);
    UpgradeDispatherAlgoroitm(table);
    return table;
}

std::vector<ResourceCost> CarUpgradeCalculator::CreateRawResourceCostTable(int multipler, int levels)
{
    std::vector<ResourceCost> table;
    table.resize(std::size_t(levels));
    for (int level = 0; level < levels; ++level)
        for (std::size_t i = 0; i < Resource::Count; ++i)
            table[std::size_t(level)].Set(
                int(i),
                RoundHalfEven(Score(float(level)) * GlobalCalculator::resourcesProbablity[i] * float(multipler)));
    return table;
}

void CarUpgradeCalculator::UpgradeDispatherAlgoroitm(std::vector<ResourceCost>& table)
{
    for (ResourceCost& row : table)
        for (int i = 0; i < Resource::Count; ++i)
            if (row.PhantomValue(i)->lockKey() == PhantomResourceValue::LockKey::ZeroVal)
                row.Set(i, 0);
    Thin(table);
}

const ResourceCost& CarUpgradeCalculator::GetResourceCost(int level, int paramIndex) const
{
    return dataList.at(std::size_t(paramIndex)).at(std::size_t(level));
}

int CarUpgradeCalculator::GetGoldCost(int level, int paramIndex)
{
    return RoundHalfEven(float(RoundHalfEven(Score(float(level)) * float(ParamWeight(paramIndex)) * 10)) / 10) * 100;
}

DESCRIBE(CarUpgradeCalculator, Component);
