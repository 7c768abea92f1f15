#pragma once

class Driver;

// Measures how strong a driver's car and equipment are.
class DriverPower
{
public:
    enum class ParamForWeight
    {
        speed,
        acceleration,
        handling,
        armor,
        damage,
        fire,
        drop,
        buff
    };
    static constexpr float paramsWeight[] = {1, 1, 0.5f, 1, 1, 1, 1, 1};
    static float RelativePower(const Driver& driver); // car, gears and power-ups combined; 0 for the delivery truck
    static int GetDriverCost(const Driver& driver);   // gold for destroying this driver's car
    static int GetDriverXPReward(const Driver& driver);
};
