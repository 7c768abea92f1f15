#pragma once
#include <string>

struct MoneyFormater // how every amount is shown: 1 234 567
{
    static std::string IntToMoneyString(int money);
};
