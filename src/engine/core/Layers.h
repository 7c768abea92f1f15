#pragma once
// Every object is on one of 32 layers; a table in data/layers.txt names them and says which ones meet.
#include <cstdint>
#include <string_view>

using LayerMask = std::uint32_t;
inline constexpr LayerMask AllLayers = ~0u;

template <class... Numbers>
constexpr LayerMask LayersOf(Numbers... layers) // LayersOf(9, 24)
{
    return ((1u << layers) | ...);
}

namespace Layers
{
bool Read(std::string_view text, std::string_view fileName); // a wrong table changes nothing: false, each fault logged
int Number(std::string_view name);                           // -1 when no layer has that name
std::string_view Name(int layer);                            // empty for one that the table leaves out
bool Meet(int a, int b);
LayerMask MeetingWith(int layer);
}
