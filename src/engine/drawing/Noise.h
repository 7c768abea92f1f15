#pragma once
#include <cstdint>
#include <vector>

// A block of soft, cloudy values that repeats on all sides. They are evenly spread: a third of them lies below 85,
// so cutting away what is below a rising value removes the same amount at each step.
std::vector<std::uint8_t> CloudyNoise(int width, int height, int depth, int blobs);
