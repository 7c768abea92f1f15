#include "Noise.h"
#include "engine/maths/Maths.h"
#include <algorithm>
#include <numeric>

// A hash instead of random numbers: it is the same in every run, and doesn't affect the game's own random numbers.
static float Value(int x, int y, int z, int blobs)
{
    const auto wrap = [blobs](int v) { return std::uint32_t((v % blobs + blobs) % blobs); };
    std::uint32_t h =
        wrap(x) * 73856093u ^ wrap(y) * 19349663u ^ wrap(z) * 83492791u ^ std::uint32_t(blobs) * 2654435761u;
    h = (h ^ (h >> 13)) * 1274126177u;
    return float((h ^ (h >> 16)) & 0xFFFF) / 65535;
}

static float Soft(float x, float y, float z, int blobs)
{
    const auto smooth = [](float t) { return t * t * (3 - 2 * t); };
    const int ix = int(std::floor(x)), iy = int(std::floor(y)), iz = int(std::floor(z));
    const float u = smooth(x - float(ix)), v = smooth(y - float(iy)), w = smooth(z - float(iz));
    float sum = 0;
    for (int corner = 0; corner < 8; corner++)
    {
        const int dx = corner & 1, dy = corner >> 1 & 1, dz = corner >> 2;
        sum += Value(ix + dx, iy + dy, iz + dz, blobs) * (dx ? u : 1 - u) * (dy ? v : 1 - v) * (dz ? w : 1 - w);
    }
    return sum;
}

std::vector<std::uint8_t> CloudyNoise(int width, int height, int depth, int blobs)
{
    const std::size_t count = std::size_t(width) * std::size_t(height) * std::size_t(depth);
    std::vector<float> values(count);
    std::size_t i = 0;
    for (int z = 0; z < depth; z++)
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
            {
                const auto at = [&](int more)
                {
                    const float n = float(blobs * more);
                    return Soft(float(x) / float(width) * n, float(y) / float(height) * n, float(z) / float(depth) * n,
                                blobs * more);
                };
                values[i++] = at(1) + at(2) * 0.45f;
            }
    std::vector<std::uint32_t> order(count);
    std::iota(order.begin(), order.end(), 0u);
    std::sort(order.begin(), order.end(), [&](std::uint32_t a, std::uint32_t b) { return values[a] < values[b]; });
    std::vector<std::uint8_t> ranked(count);
    for (std::size_t rank = 0; rank < count; rank++)
        ranked[order[rank]] = std::uint8_t(rank * 256 / count);
    return ranked;
}
