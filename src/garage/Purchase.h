#pragma once
#include <functional>
#include <string>

// Buying for crystals, always in this order: look whether there are enough, ask, take them, grant, save, thank. Money
// and goods change in one frame, and a frame is saved whole or not at all.
namespace Purchase
{
using Grant = std::function<void()>;
void Ask(const std::string& what, int price, bool isCrystals, Grant ifYes);
void ByCrystals(const std::string& what, int price, Grant grant, bool isThanked = true);
bool Pay(int price, const Grant& grant); // without asking; false: too few, and nothing has changed
void LookForCrystals();                  // in the shop; a newcomer, who doesn't know it yet, reads that he has too few
}
