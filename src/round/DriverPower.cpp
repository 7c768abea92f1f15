#include "round/DriverPower.h"

#include "app/Constants.h"
#include "combat/PowerUpsManager.h"
#include "profile/Library.h"
#include "round/Driver.h"

// Better types of a power-up count like extra levels.
static float PowerUpTerm(const PowerUpsManager& powerups, PowerUpType slot, int middle, int top)
{
    const int kind = powerups.powUpsIndexes[std::size_t(slot)], level = powerups.powUpsLevels[std::size_t(slot)];
    return float(level + (kind == top ? 6 : kind == middle ? 3 : 0)) / 12;
}

static float Share(float value, float lowest, float highest) // can be below 0 or above 1
{
    return (value - lowest) / (highest - lowest);
}

float DriverPower::RelativePower(const Driver& driver)
{
    if (driver.carModel < 0)
        return 0;
    Library& library = Library::instance();
    const Constants& range = library.constants();
    const CarCustomization& worn = driver.customization;
    const ShopCar& car = library.GetCar(driver.carModel);
    const ShopGear& front = library.GetFrontGear(worn.usedFrontGear);
    const ShopGear& side = library.GetSideGear(worn.usedSideGear);
    const ShopGear& back = library.GetBackGear(worn.usedBackGear);
    const float armour = front.GetArmor(worn.usedFrontGearLvl) + side.GetArmor(worn.usedSideGearLvl) +
                         back.GetArmor(worn.usedBackGearLvl);
    const float ram = front.GetDamage(worn.usedFrontGearLvl) + side.GetDamage(worn.usedSideGearLvl) +
                      back.GetDamage(worn.usedBackGearLvl);

    using Param = ParamForWeight;
    const std::pair<Param, float> terms[] = {
        {Param::speed, car.GetCarParamValue(CarParam::Speed, worn.upgradeLvl)}, // m/s: by far the largest term
        {Param::acceleration, car.GetCarParamValue(CarParam::Acceleration, worn.upgradeLvl)},
        {Param::handling, car.GetCarParamValue(CarParam::Handling, worn.upgradeLvl)},
        {Param::armor, Share(armour, range.carDurabilityMin, range.carDurabilityMax)},
        {Param::damage, Share(ram, range.carRamPowerMin, range.carRamPowerMax)},
        {Param::fire, PowerUpTerm(*driver.powerups, PowerUpType::Fire, 2, 1)},
        {Param::drop, PowerUpTerm(*driver.powerups, PowerUpType::Drop, 5, 6)},
        {Param::buff, PowerUpTerm(*driver.powerups, PowerUpType::Buff, 1, 4)},
    };
    float weights = 0, power = 0;
    for (const float weight : paramsWeight)
        weights += weight;
    for (const auto& [param, value] : terms)
        power += value * (paramsWeight[std::size_t(param)] / weights);
    return power;
}

int DriverPower::GetDriverCost(const Driver& driver)
{
    const Constants& range = Constants::instance();
    const int gold = RoundHalfEven(RelativePower(driver) * float(range.rewardCarMax - range.rewardCarMin) +
                                   float(range.rewardCarMin));
    const int rest = gold % 10; // rounds to a multiple of 5
    return gold - rest + (rest <= 2 ? 0 : rest <= 7 ? 5 : 10);
}

int DriverPower::GetDriverXPReward(const Driver& driver)
{
    const Constants& range = Constants::instance();
    return RoundHalfEven(range.rewardCarXPmin + RelativePower(driver) * (range.rewardCarXPmax - range.rewardCarXPmin));
}
