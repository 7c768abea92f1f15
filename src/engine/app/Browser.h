#pragma once
#include <string>
#include <string_view>

// Opens web pages in the player's browser.
class Browser
{
public:
    static bool IsPage(std::string_view address); // http and https only, because other addresses could start programs
    static bool Open(const std::string& address); // logs a warning and returns false if nothing opens
};
