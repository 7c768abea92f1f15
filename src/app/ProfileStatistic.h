#pragma once
#include <array>
#include <string>
#include <string_view>

// The counters in the profile window. Each one is stored in the preferences under its key.
namespace ProfileStatistic
{
struct Counter
{
    const char *key, *icon;
};
extern const std::array<Counter, 8> all; // in display order

void AddStatisticForKey(std::string_view key, int count);
std::string GetSaveString();               // format: key~value#key~value
void SetLoadString(std::string_view text); // keeps the larger value of each counter
}
