#pragma once
// Every object is on one of 32 layers. data/layers.txt names them and lists which of them can touch each other.
#include <cstdint>
#include <string_view>

using LayerMask = std::uint32_t;
inline constexpr LayerMask AllLayers = ~0u;

template <class... Numbers>
constexpr LayerMask LayersOf(Numbers... layers) // a mask: LayersOf(9, 24)
{
    return ((1u << layers) | ...);
}

namespace Layers
{
// If there are errors: logs all of them, keeps the old table and returns false.
bool Read(std::string_view text, std::string_view fileName);
int Number(std::string_view name); // -1 if there is no such layer
std::string_view Name(int layer);  // empty if the table doesn't list it
bool Meet(int a, int b);
LayerMask MeetingWith(int layer);
}
