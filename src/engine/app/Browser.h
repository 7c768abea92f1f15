#pragma once
#include <string>
#include <string_view>

// Pages of the web, shown by the player's own browser.
class Browser
{
public:
    static bool IsPage(std::string_view address); // http and https only: others could start programs
    static bool Open(const std::string& address); // false, and logged, when nothing opens
};
