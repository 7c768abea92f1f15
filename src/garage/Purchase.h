#pragma once
#include <functional>
#include <string>

// Buying for crystals, always in this order: look whether there are enough, ask, take them, grant, save, thank. Money
// and goods change in one frame, and a frame is saved whole or not at all.
namespace Purchase
{
using Grant = std::function<void()>;
struct Words // translated; empty: as for everything
{
    std::string question, thanks;
};
void Ask(const std::string& what, int price, bool isCrystals, Grant ifYes, const Words& own = {});
void ByCrystals(const std::string& what, int price, Grant grant, bool isThanked = true, const Words& own = {});
bool Pay(int price, const Grant& grant); // without asking; false: too few, and nothing has changed
}
