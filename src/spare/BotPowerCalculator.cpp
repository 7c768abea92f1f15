#include "spare/BotPowerCalculator.h"

#include "app/TextTools.h"
#include "engine/maths/Dice.h"
#include "profile/Library.h"
#include "profile/LootBoxLibrary.h"

const std::vector<Vector2> BotPowerCalculator::firePowerUps = {{0, 0.625f}, {0.35f, 0.925f}, {0.6f, 1}};
const std::vector<Vector2> BotPowerCalculator::dropPowerUps = {{0, 0.5f}, {0.325f, 1}, {0.55f, 1}};
const std::vector<Vector2> BotPowerCalculator::buffPowerUps = {{0, 0.625f}, {0.25f, 0.75f}, {0.5f, 1}};

namespace
{
constexpr float kPowerDeltha = 0.1f, Reach = kPowerDeltha / 2; // tolerance on both sides of the requested power

template <class List>
const auto& Draw(const List& list)
{
    return list.at(std::size_t(Dice::Int(0, int(list.size()))));
}

bool IsWithin(float value, Vector2 range)
{
    return value >= range.x && value <= range.y;
}

const ShopCar& DrawCar(float relativePower)
{
    const Library& library = Library::instance();
    const float power = float(RoundHalfEven((relativePower - Reach) * 5));
    std::vector<const ShopCar*> cars;
    for (const ShopCar& car : library.shop_Cars)
        if (car.enabled && IsWithin(power, BotPowerCalculator::GetCarDiapazon(car)))
            cars.push_back(&car);
    if (cars.empty())
        cars.push_back(relativePower < 0.5f ? &BotPowerCalculator::WorstCar() : &BotPowerCalculator::BestCar());
    LogInfo("Posible Cars: ", cars.size());
    for (const ShopCar* car : cars)
        LogInfo("\t", car->itemName);
    return *Draw(cars);
}

int DrawLevel(const ShopCar& car, float relativePower, Vector2 window)
{
    std::vector<int> levels;
    for (int level = 0; level <= 9; ++level)
        if (IsWithin(car.GetCarParamValue(CarParam::Speed, level) / 100, window))
            levels.push_back(level);
    if (levels.empty())
        levels.push_back(relativePower >= 0.5f ? 9 : 0);
    LogInfo("Possible upgrades: ", levels.size());
    return Draw(levels);
}

int DrawGear(ShopItemTypes type, Vector2 window)
{
    std::vector<float> powers;
    for (const ShopItemObj* gear : Library::instance().GetShopItemsByType(type))
        powers.push_back(LootBoxLibrary::CalculatePower(gear->rarity(), gear->league(), 0));
    return BotPowerCalculator::GetRandomParam(powers, window);
}

std::string Arm(ShopItemTypes type, float power, const std::vector<Vector2>& windows, int& index, int& level)
{
    const BotPowerCalculator::Weapon weapon = BotPowerCalculator::GetWeapon(power, windows);
    const ShopItemObj& item = *Library::instance().GetShopItemsByTypeFiltered(type).at(std::size_t(weapon.tier));
    index = item.index, level = weapon.level;
    return Join(item.itemName, " ", level);
}
}

const ShopCar& BotPowerCalculator::BestCar()
{
    return Library::instance().GetCar(6);
}

const ShopCar& BotPowerCalculator::WorstCar()
{
    return Library::instance().GetCar(0);
}

void BotPowerCalculator::OnStarted()
{
    for (const ShopCar& car : Library::instance().shop_Cars)
        if (car.enabled)
        {
            const Vector2 range = GetCarDiapazon(car) / 500.f * 100.f;
            LogInfo(car.itemName, "\t", RoundHalfEven(range.x), "\t", RoundHalfEven(range.y));
        }
}

DriverData BotPowerCalculator::GenerateDriver(float relativePower, DriverData data)
{
    LogInfo(">>>>>>>>>>>>>>>>>>>>>>>>>> Generate Power: ", WithDecimals(relativePower, 2));
    const Library& library = Library::instance();
    const float share = relativePower / 100;
    const Vector2 window(share - Reach, share + Reach);
    const ShopCar& car = DrawCar(relativePower);
    LogInfo("Car = ", car.itemName);
    CarCustomization& worn = data.customization;
    data.carModel = car.index;
    worn.upgradeLvl = DrawLevel(car, relativePower, window);
    LogInfo("Upgrade: ", worn.upgradeLvl);

    worn.usedFrontGear = DrawGear(ShopItemTypes::frontGear, window);
    worn.usedSideGear = DrawGear(ShopItemTypes::sideGear, window);
    worn.usedBackGear = DrawGear(ShopItemTypes::backGear, window);
    LogInfo("Winer Gears ", worn.usedFrontGear + 1, "\t", worn.usedSideGear + 1, "\t", worn.usedBackGear + 1);
    const std::string fire = Arm(ShopItemTypes::powerUpFire, share, firePowerUps, data.fireWeapIndex, data.fireWeapLvl);
    const std::string drop = Arm(ShopItemTypes::powerUpDrop, share, dropPowerUps, data.dropWeapIndex, data.dropWeapLvl);
    const std::string buff = Arm(ShopItemTypes::powerUpBuff, share, buffPowerUps, data.buffWeapIndex, data.buffWeapLvl);
    worn.usedColor = Draw(library.GetShopItemsByTypeFiltered(ShopItemTypes::color))->index;
    worn.usedWheel = Draw(library.GetShopItemsByTypeFiltered(ShopItemTypes::wheels))->index;
    worn.usedDecal = Dice::Int(0, int(car.decals.size()));
    LogInfo("Weapons ", fire, "\t", drop, "\t", buff);
    return data;
}

BotPowerCalculator::Weapon BotPowerCalculator::GetWeapon(float relativePower, const std::vector<Vector2>& weaponFrops)
{
    std::vector<int> tiers;
    for (std::size_t tier = 0; tier < weaponFrops.size(); ++tier)
        if (IsWithin(relativePower, weaponFrops[tier]))
            tiers.push_back(int(tier));
    if (tiers.empty())
        tiers.push_back(relativePower > 0.5f ? int(weaponFrops.size()) - 1 : 0);
    if (tiers.size() == 1 && tiers[0] > 0)
        tiers.push_back(tiers[0] - 1);
    LogInfo("GetWeap type of ", tiers.size());
    const int tier = Draw(tiers);
    const Vector2 window = weaponFrops[std::size_t(tier)];
    return {tier, Truncate(std::clamp((relativePower - window.x) / (window.y - window.x) * 5, 0.f, 5.f))};
}

int BotPowerCalculator::GetRandomParam(const std::vector<float>& allVals, Vector2 diapazon)
{
    const int count = int(allVals.size());
    std::vector<int> fitting;
    for (int i = 0; i < count; ++i)
        if (IsWithin(allVals[std::size_t(i)], diapazon))
            fitting.push_back(i);
    if (fitting.empty())
        fitting.push_back((diapazon.x + diapazon.y) / 2 > 0.5f ? count - 1 : 0);
    if (fitting.size() == 1 && count > 1)
        fitting.push_back(fitting[0] == count - 1 ? count - 2 : fitting[0] + 1);
    const int pick = Draw(fitting);
    LogInfo("GearWin ", pick + 1, " of ", fitting.size());
    return pick;
}

DESCRIBE(BotPowerCalculator, Component);
