#pragma once
#include <array>
#include <string>
#include <string_view>

// What the player has done so far, as the profile window counts it. Each counter is a preference of its name, and is
// written with the next save of the profile.
namespace ProfileStatistic
{
struct Counter
{
    const char *key, *icon;
};
extern const std::array<Counter, 8> all; // in the order of the window

void AddStatisticForKey(std::string_view key, int count);
std::string GetSaveString();               // key~value#key~value
void SetLoadString(std::string_view text); // of each counter the larger value stays
}
