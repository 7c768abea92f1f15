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

// Chance that must not disturb the game's own dice: what it draws decides nothing in a round.
class Random : public StaticSingleton<Random>
{
public:
    Random();
    explicit Random(std::uint32_t seed) : _rnd(seed) {}
    int Range(int min, int max); // max is excluded; min when the range is empty
    float Range(float min, float max);
    int Range(const Vek::Range<int>& range) { return Range(range.Min, range.Max); }
    float Range(const Vek::Range<float>& range) { return Range(range.Min, range.Max); }
    Vector2 Square(Vector2 center, float deviation); // a point in the square around it

    // `size` positive numbers that add up to `sum`, none above the rounded-up mean, in random order.
    // Empty when there are none.
    static std::vector<int> Field(int size, int sum);
    static void Swap(int& a, int& b) { std::swap(a, b); }

private:
    float Share(); // 0 to below 1
    std::mt19937 _rnd;
};
}
