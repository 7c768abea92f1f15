#include "round/DriverPower.h"

#include "app/Constants.h"
#include "combat/PowerUpsManager.h"
#include "profile/Library.h"
#include "round/Driver.h"

// Better kinds of a power-up count as so many levels more.
static float PowerUpTerm(const PowerUpsManager& powerups, PowerUpType slot, int middle, int top)
{
    const int kind = powerups.powUpsIndexes[std::size_t(slot)], level = powerups.powUpsLevels[std::size_t(slot)];
    return float(level + (kind == top ? 6 : kind == middle ? 3 : 0)) / 12;
}

static float Share(float value, float lowest, float highest) // may lie beyond both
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
    const ShopCar& car = library.shop_Cars.at(std::size_t(driver.carModel));
    const ShopGear& front = library.GetFrontGear(worn.usedFrontGear);
    const ShopGear& side = library.GetSideGear(worn.usedSideGear);
    const ShopGear& back = library.GetBackGear(worn.usedBackGear);
    const float armour = front.GetArmor(worn.usedFrontGearLvl) + side.GetArmor(worn.usedSideGearLvl) +
                         back.GetArmor(worn.usedBackGearLvl);
    const float ram = front.GetDamage(worn.usedFrontGearLvl) + side.GetDamage(worn.usedSideGearLvl) +
                      back.GetDamage(worn.usedBackGearLvl);

    const struct
    {
        float value, weight;
    } terms[] = {
        {car.GetCarParamValue(CarParam::Speed, worn.upgradeLvl), 1}, // m/s: by far the largest
        {car.GetCarParamValue(CarParam::Acceleration, worn.upgradeLvl), 1},
        {car.GetCarParamValue(CarParam::Handling, worn.upgradeLvl), 0.5f},
        {Share(armour, range.carDurabilityMin, range.carDurabilityMax), 1},
        {Share(ram, range.carRamPowerMin, range.carRamPowerMax), 1},
        {PowerUpTerm(*driver.powerups, PowerUpType::Fire, 2, 1), 1},
        {PowerUpTerm(*driver.powerups, PowerUpType::Drop, 5, 6), 1},
        {PowerUpTerm(*driver.powerups, PowerUpType::Buff, 1, 4), 1},
    };
    float weights = 0, power = 0;
    for (const auto& term : terms)
        weights += term.weight;
    for (const auto& term : terms)
        power += term.value * (term.weight / weights);
    return power;
}

int DriverPower::GetDriverCost(const Driver& driver)
{
    const Constants& range = Constants::instance();
    const int gold = RoundHalfEven(RelativePower(driver) * float(range.rewardCarMax - range.rewardCarMin) +
                                   float(range.rewardCarMin));
    const int rest = gold % 10; // to the nearest five
    return gold - rest + (rest <= 2 ? 0 : rest <= 7 ? 5 : 10);
}

int DriverPower::GetDriverXPReward(const Driver& driver)
{
    const Constants& range = Constants::instance();
    return RoundHalfEven(range.rewardCarXPmin + RelativePower(driver) * (range.rewardCarXPmax - range.rewardCarXPmin));
}
