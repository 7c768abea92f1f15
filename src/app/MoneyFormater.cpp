#include "app/MoneyFormater.h"

std::string MoneyFormater::IntToMoneyString(int money)
{
    std::string text = std::to_string(money);
    for (int place = int(text.size()) - 3; place > (money < 0); place -= 3)
        text.insert(std::size_t(place), 1, ' ');
    return text;
}
