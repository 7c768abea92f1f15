#pragma once
#include "engine/core/Component.h"
#include "engine/maths/Maths.h"
#include "profile/DriverData.h"

// How strong bots are, over the rounds that a player has behind him.
struct BotBalance
{
    static constexpr int kRacesCount = 90, kMaxPower = 100;
    static float GetRelativePowerForRace(int race); // percent
};

// Equips a driver for a power in percent, and logs each step of the choice.
class BotPowerCalculator : public Component // placed by nobody
{
public:
    struct Weapon
    {
        int tier = 0, level = 0;
    };
    static DriverData GenerateDriver(float relativePower, DriverData fromData = {});
    static Weapon GetWeapon(float relativePower, const std::vector<Vector2>& weaponFrops); // a window for each tier
    static int GetRandomParam(const std::vector<float>& allVals, Vector2 diapazon);        // an index

    static const std::vector<Vector2> firePowerUps, dropPowerUps, buffPowerUps;

private:
    void OnStarted() override; // logs the range of each car
};
