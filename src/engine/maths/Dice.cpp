#include "engine/maths/Dice.h"

namespace Dice
{
static std::uint64_t state = 0x853c49e6748fea9bull;

void Seed(std::uint64_t seed)
{
    state = seed + 0x9e3779b97f4a7c15ull;
    Next();
}

std::uint32_t Next()
{
    std::uint64_t z = state += 0x9e3779b97f4a7c15ull;
    z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9ull;
    z = (z ^ (z >> 27)) * 0x94d049bb133111ebull;
    return std::uint32_t((z ^ (z >> 31)) >> 32);
}

float Float(float low, float high)
{
    return low + (high - low) * (float(Next() >> 8) / 16777216.f);
}

int Int(int low, int beyond)
{
    return beyond <= low ? low : low + int(std::uint64_t(Next()) * std::uint64_t(beyond - low) >> 32);
}

bool Chance(float share)
{
    return Float() < share;
}
}
