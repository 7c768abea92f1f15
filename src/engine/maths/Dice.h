#pragma once
#include <cstdint>

// The game's only source of chance: the same seed plays the same round on every machine.
namespace Dice
{
void Seed(std::uint64_t seed);
std::uint32_t Next();
float Float(float low = 0, float high = 1); // high is reached only by rounding
int Int(int low, int beyond);               // low when the range is empty; `beyond` itself never comes
bool Chance(float share);                   // true in that share of calls
}
