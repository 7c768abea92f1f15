#include "Report.h"

#include "../trials/CarTrial.h"
#include "engine/storage/Texts.h"
#include "profile/Library.h"
#include <cstdio>

REPORT(cars, "lap times on the test track, acceleration, turning and displayed values of each car")
{
    std::string table =
        "                index newcomer walls practised  nitro last level   start  turn   speed accel handling\n";
    for (const ShopItemObj* one : Library::instance().GetShopItemsByTypeFiltered(ShopItemTypes::car))
    {
        const ShopCar& car = static_cast<const ShopCar&>(*one);
        const int i = car.index;
        const auto lap = [&](int level, CarTrial::Who who) { return double(CarTrial::Drive(i, level, who, 2).Best()); };
        const CarTrial newcomer = CarTrial::Drive(i, 0, CarTrial::Who::Newcomer, 3);
        const CarStart start = CarStart::Measure(i, 0);
        char row[200];
        std::snprintf(row, sizeof row, "%-16s%5d%9.1f%6d%10.2f%7.2f%11.2f%8.2f%6.2f%8.1f%6.2f%9.2f\n",
                      Texts::Get(car.itemName).c_str(), i, double(newcomer.Best()), newcomer.wallHits,
                      lap(0, CarTrial::Who::Practised), lap(0, CarTrial::Who::PractisedOnNitro),
                      lap(car.GetMaxLevel(), CarTrial::Who::Practised), double(start.toHalfSpeed),
                      double(start.quarterTurn), double(car.GetCarParamValue(CarParam::Speed, 0)),
                      double(car.GetCarParamValue(CarParam::Acceleration, 0)),
                      double(car.GetCarParamValue(CarParam::Handling, 0)));
        table += row;
    }
    std::printf("\n%s", table.c_str()); // after all drives, so that no logged error interrupts the table
    std::printf(
        "\nCars are new, except for \"last level\". Best laps in seconds: newcomer, practised driver, the same with "
        "nitro,\nand with a fully upgraded car. walls: hits by the newcomer. start: seconds to half the top speed. "
        "turn: seconds for 90°.\n");
}
