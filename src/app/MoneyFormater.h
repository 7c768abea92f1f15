#pragma once
#include <string>

// Formats amounts of money with thousands separators: 1 234 567.
struct MoneyFormater
{
    static std::string IntToMoneyString(int money);
};
