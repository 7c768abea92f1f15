#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include "profile/DriverData.h"

class ShopCar;

// Equips a driver for a given power in percent, and logs each step.
class BotPowerCalculator : public Component
{
public:
    struct Weapon
    {
        int tier = 0, level = 0;
    };
    static DriverData GenerateDriver(float relativePower, DriverData fromData = {});
    // relativePower: 0 to 1. weaponFrops: the power range of each tier.
    static Weapon GetWeapon(float relativePower, const std::vector<Vector2>& weaponFrops);
    static int GetRandomParam(const std::vector<float>& allVals, Vector2 diapazon); // returns an index

    static const std::vector<Vector2> firePowerUps, dropPowerUps, buffPowerUps;
    static const ShopCar& BestCar();
    static const ShopCar& WorstCar();
    static Vector2 GetCarDiapazon(const ShopCar&) { return {100, 100}; } // the same for every car

private:
    void OnStarted() override; // logs the power range of each car
};
