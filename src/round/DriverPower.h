#pragma once

class Driver;

// How strong a participant is.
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
    static float RelativePower(const Driver& driver); // of car, gears and power-ups together; 0 without a car
    static int GetDriverCost(const Driver& driver);   // what a knock-out of it is worth, in gold
    static int GetDriverXPReward(const Driver& driver);
};
