#pragma once
#include "engine/maths/Maths.h"
#include "framework/core/GlobalContext.h"

#include <random>
#include <vector>

namespace Vek
{
template <class T>
struct Range
{
    T Min, Max;
};

// Random numbers that are independent of those of the simulation, see Dice.
class Random : public StaticSingleton<Random>
{
public:
    Random();
    explicit Random(std::uint32_t seed) : _rnd(seed) {}
    int Range(int min, int max); // excluding max; returns min if the range is empty
    float Range(float min, float max);
    int Range(const Vek::Range<int>& range) { return Range(range.Min, range.Max); }
    float Range(const Vek::Range<float>& range) { return Range(range.Min, range.Max); }
    Vector2 Square(Vector2 center, float deviation); // random point in the square around center

    // Returns `size` positive numbers in random order that add up to `sum`, none above the rounded-up mean. Returns an
    // empty list if that is impossible.
    static std::vector<int> Field(int size, int sum);
    static void Swap(int& a, int& b) { std::swap(a, b); }

private:
    float Share(); // 0 to below 1
    std::mt19937 _rnd;
};
}
