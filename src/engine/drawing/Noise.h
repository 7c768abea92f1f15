#pragma once
#include <cstdint>
#include <vector>

// Returns soft, cloudy 3D noise that tiles in all directions. Its values are evenly distributed (a third of them is
// below 85), so an object dissolves at a steady rate as the threshold rises.
std::vector<std::uint8_t> CloudyNoise(int width, int height, int depth, int blobs);
