#pragma once
#include <string>
#include <string_view>

// A driver's name as it fits over a car and into a row: players type anything. Without control characters, cut
// where it is long, and "Player" where nobody could see it.
std::string ShownName(std::string_view name);
