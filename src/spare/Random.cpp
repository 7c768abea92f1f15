#include "spare/Random.h"

#include <algorithm>
#include <chrono>

namespace Vek
{
Random::Random() : _rnd(std::uint32_t(std::chrono::system_clock::now().time_since_epoch().count())) {}

int Random::Range(int min, int max)
{
    if (min >= max)
        return min;
    const std::int64_t span = std::int64_t(max) - min;
    return int(min + std::int64_t(_rnd() >> 1) % span);
}

float Random::Range(float min, float max)
{
    return min >= max ? min : min + (max - min) * Share();
}

Vector2 Random::Square(Vector2 center, float deviation)
{
    const float x = center.x + (1 - 2 * Share()) * deviation;
    return {x, center.y + (1 - 2 * Share()) * deviation};
}

float Random::Share()
{
    return float(_rnd() >> 8) / float(1 << 24);
}

std::vector<int> Random::Field(int size, int sum)
{
    if (size <= 0 || sum < size)
        return {};
    const int highest = (sum - 1) / size + 1;
    std::vector<int> field;
    int total = 0;
    for (int i = 0; i < size; ++i)
    {
        const int later = size - 1 - i;
        const int upper = sum - total - later;           // leaves at least 1 for each remaining number
        const int lower = sum - total - highest * later; // the remaining numbers can still reach the sum
        field.push_back(Instance().Range(std::max(1, lower), std::min(highest, upper) + 1));
        total += field.back();
    }
    const int swaps = Instance().Range(5 * size, 10 * size);
    for (int i = 0; i < swaps; ++i)
        Swap(field[std::size_t(Instance().Range(0, size))], field[std::size_t(Instance().Range(0, size))]);
    return field;
}
}
