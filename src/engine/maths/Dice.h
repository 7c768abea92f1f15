#pragma once
#include <cstdint>

// All random numbers of the simulation. In headless runs, the same seed replays the same round.
namespace Dice
{
void Seed(std::uint64_t seed);
std::uint32_t Next();
float Float(float low = 0, float high = 1); // less than `high`, except for rounding
int Int(int low, int beyond);               // `beyond` is excluded; returns `low` if the range is empty
bool Chance(float share);                   // true with this probability, 0 to 1
}
