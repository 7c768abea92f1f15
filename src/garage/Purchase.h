#pragma once
#include <functional>
#include <string>

// Purchases for crystals, always in this order: check the balance, ask, charge, grant, save, thank. Payment and goods
// change in the same frame, and a frame is saved completely or not at all.
namespace Purchase
{
using Grant = std::function<void()>;
// Asks for confirmation, also for prices in coins. Charging the player is up to `ifYes`.
void Ask(const std::string& what, int price, bool isCrystals, Grant ifYes);
void ByCrystals(const std::string& what, int price, Grant grant, bool isThanked = true);
bool Pay(int price, const Grant& grant); // doesn't ask; false if there are too few crystals, and nothing has changed
void LookForCrystals(); // opens the shop; while it is locked, only says that there are too few crystals
}
