#pragma once
#include <string>
#include <string_view>

// Returns a driver's name that fits above a car and into a table: without control characters, truncated, and "Player"
// if it would be invisible. An empty name stays empty.
std::string ShownName(std::string_view name);
