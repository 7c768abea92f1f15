#pragma once

class Driver;

// Measures how strong a participant is, and equips bots to match a player.
class AI_Generator
{
public:
    static float RelativePower(const Driver& driver); // of car, gears and power-ups together; 0 without a car
    static int GetDriverCost(const Driver& driver);   // what a knock-out of it is worth
};
