#pragma once
#include <functional>
#include <string>

// Purchases for crystals: check the balance, ask, charge, grant, save, thank. The payment and the goods change in the
// same frame, and the changes of a frame are saved completely or not at all.
namespace Purchase
{
using Grant = std::function<void()>;
// Asks for confirmation, also for prices in coins. It doesn't charge the player: `ifYes` has to.
void Ask(const std::string& what, int price, bool isCrystals, Grant ifYes);
void ByCrystals(const std::string& what, int price, Grant grant, bool isThanked);
bool Pay(int price, const Grant& grant); // doesn't ask; returns false, without effect, if there are too few crystals
void LookForCrystals(); // opens the shop; while it is locked, only says that there are too few crystals
}
